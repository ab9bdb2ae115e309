// A phone has no browser history, so there is nothing to install.
export {};

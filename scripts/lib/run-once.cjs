/**
 * Options of Node for a process that runs most of its code only once, as the stand-in servers of journeys do. Optimising that
 * code, and collecting garbage on several cores, takes a fifth of its processor time and gives nothing back.
 */
module.exports = ['--no-opt', '--single-threaded-gc'];

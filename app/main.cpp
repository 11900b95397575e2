/*
 * Passes the command line to runProgram and returns its result as exit code.
 */
#include "app/shell/runProgram.h"

int main(int argumentCount, char** arguments) { return folioport::window::runProgram(argumentCount, arguments); }

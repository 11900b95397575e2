#pragma once

namespace folioport::window {

/// The whole life of the program, from its arguments to its exit status: 1 when there was no window.
int runProgram(int argumentCount, char** arguments);

}  // namespace folioport::window

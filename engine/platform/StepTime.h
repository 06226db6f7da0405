#pragma once

// What this thread has worked so far, in milliseconds, whatever else the machine does.
double workedMs();

// From here to the end of its block it is one step of the program.
struct StepTimer {
  StepTimer();
  ~StepTimer();
};
void nextStep();  // in one that does the work of several: what follows is counted by itself

double takeLongestStep();  // in milliseconds, since it was last asked

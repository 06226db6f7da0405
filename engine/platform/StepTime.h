#pragma once

// What this thread has worked so far, in milliseconds, whatever else the machine does.
double workedMs();

// From here to the end of its block it is one step of the program.
struct StepTimer {
  const double began = workedMs();
  ~StepTimer();
};

double takeLongestStep();  // in milliseconds, since it was last asked

#pragma once

// What this thread has worked so far, in milliseconds, whatever else the machine does.
double workedMs();

// From here to the end of its block it is one step of the program.
struct StepTimer {
  const double began = workedMs();
  ~StepTimer();
};

// What lasts to the end of its block is loading: a view stands before it that says so, and no step is counted
// the longer for it.
struct LoadingTimer {
  const double began = workedMs();
  ~LoadingTimer();
};

double takeLongestStep();  // in milliseconds, since it was last asked

#pragma once

// The trace on the device itself, above everything else. It is hidden until somebody asks for it: F1 shows
// and hides it too.
void installTraceView();
void showTrace(bool shown);

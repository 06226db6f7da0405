#pragma once

struct SDL_SysWMEvent;

// An input method takes the keys before the window does. What it composes may stand in a window of its own,
// and it may keep that a key was let go. The system itself can tell of each key, right before the window.
void hearOfEachKey(bool hears);  // while somebody writes: it tells of all else, too

// Whether it is a letter of which the window will hear nothing. A key whose release is kept counts as let go.
bool isKeptLetter(const SDL_SysWMEvent& told);

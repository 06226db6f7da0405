#pragma once

class TextInput;

// The Tab key leads from one field that the player can write in to the next, with Shift to the one before.
void watchTabKey();
void tabBackTo(TextInput& field);  // it has let go of the keys, but he isn't done there

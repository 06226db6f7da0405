#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/compose/Instruments.h"
#include "tools/paint/Rows.h"

// A voice of a score: notes in the numbered writing. "1" to "7" are the steps of the scale, "5," an octave
// lower and "5'" higher, "0" a rest; "5:2" lasts two beats, "5:.5" half a one. "-" holds the last note for
// another beat. "|" only helps the eye.
std::vector<Note> readNotes(const std::string& text, double beatsPerMinute);

// All sounds of a table, by name. A line is one voice. With "beats" a sound is music without end: it lasts
// exactly so long, and what still rings sounds on at its beginning.
std::map<std::string, Sound> compose(const std::vector<Row>& voices);

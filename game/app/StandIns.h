#pragma once

// Scenes that are still to be built take their place all the same, empty and with a notice: one scene ends
// only when another follows it.
void standInForUnbuiltScenes();

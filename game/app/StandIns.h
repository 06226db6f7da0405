#pragma once

// The city is still to be built. An empty one takes its place, with the way to all that is there.
void standInForTheCity();

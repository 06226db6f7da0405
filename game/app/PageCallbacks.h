#pragma once

// What the page around the game may tell: a payment has succeeded, a friend was invited.
void offerPageCallbacks();

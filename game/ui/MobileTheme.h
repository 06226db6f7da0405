#pragma once

// Gives the controls their looks and their click. The common packs must be loaded.
void useMobileTheme();

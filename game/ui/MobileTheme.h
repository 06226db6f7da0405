#pragma once

// Gives the controls their looks and their click. They are drawn from the common packs.
void useMobileTheme();

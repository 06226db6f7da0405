#pragma once

// Gives the controls their looks, which are drawn from the common packs.
void useMobileTheme();

#pragma once

#include <array>

// What comes back to whoever has bought so much gold while Activity::HolidayRecharge is open. A claim names
// the place of its tier.
struct HolidayTier {
  int bought, returned;
};
inline constexpr std::array HOLIDAY_TIERS = {
    HolidayTier{100, 100},  HolidayTier{200, 100},  HolidayTier{500, 200},  HolidayTier{800, 320},
    HolidayTier{1000, 400}, HolidayTier{2000, 800}, HolidayTier{5000, 2000}};

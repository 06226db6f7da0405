/*
 * Checks that readJson turns quoted numbers in a list into numbers, but keeps a single field and
 * anything not plainly a number as text.
 */
#include "game/core/Json.h"

#include <gmock/gmock.h>

using namespace testing;

TEST(JsonTest, aNumberInQuotationMarksIsOneAndANameStaysAsItIs) {
  const Json read =
      readJson(R"({"ids": ["12", 13, "0.5"], "name": "12", "others": ["007", "1 ", "+3", "true", ""]})");
  EXPECT_EQ(read["ids"], Json({12, 13, 0.5}));
  EXPECT_EQ(textIn(read, "name"), "12");
  EXPECT_THAT(read["others"], Each(Truly([](const Json& text) { return text.is_string(); })));
}

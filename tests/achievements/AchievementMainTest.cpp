/*
 * Checks how the token store's button shortens numbers.
 */
#include "src/Systems/Achievement/Main/TokenStoreButton.h"

#include <gtest/gtest.h>

namespace {

TEST(TokenStoreButton, writesTokensInFiveCharactersWithoutRoundingUp)
{
    // Digits are cut, so 99,999 stays below 100K, and 12,050 drops its zero decimal to give 12K.
    const std::pair<double, const char*> cases[] = {{0, "0"},         {9'999, "9,999"},  {12'000, "12K"},
                                                    {12'050, "12K"},  {12'345, "12.3K"}, {99'999, "99.9K"},
                                                    {123'456, "123K"}};
    for (auto [tokens, text] : cases) EXPECT_EQ(TokenStoreButton::formatTokens(tokens), text);
}

} // namespace

/*
 * Shows the token balance on the store's button and rolls its label when tokens arrive. cur_token
 * is the amount the label stands at or is rolling to, so that a further add continues from there.
 * Each change of the amount ends in updateLook, which switches animation and red point at 1000
 * tokens.
 */
#include "src/Systems/Achievement/Main/TokenStoreButton.h"

#include "src/Common/FONTS.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/SpineTools.h"

#include <cmath>

TokenStoreButton::TokenStoreButton(Node& store_node) : node_(store_node)
{
    LabelNumRoll::of(node_.need<Label>("count")).nrInit(0, 30, formatTokens);
    updateStoreCount(false);
}

void TokenStoreButton::updateStoreCount(bool animated)
{
    int balance = AchievementController::getInstance().getToken();
    // For the animated case the count restarts at 0, and add(balance) brings it back to the
    // balance while the label rolls.
    cur_token = animated ? 0 : balance;
    if (animated) return add(balance);
    LabelNumRoll::of(node_.need<Label>("count")).nrSetCurValue(balance);
    updateLook();
}

void TokenStoreButton::add(int count)
{
    if (Node* shine = SpineTools::addSpineAnimation(
            getStoreFlyNode(), {.file = MainScreenArt::file("spines/main/tubiao_a"), .isLoop = true}))
        shine->run(sequence(delay(1), removeSelf()));
    LabelNumRoll::of(node_.need<Label>("count")).nrStartRoll(cur_token, cur_token + count, 0.5);
    cur_token += count;
    updateLook();
}

void TokenStoreButton::updateLook()
{
    constexpr int kWorthAVisit = 1000;
    bool isRich = cur_token >= kWorthAVisit;
    // Only crossing the limit goes on, so the animation isn't restarted by each add: 999 to 1000
    // switches, 1000 to 1500 doesn't. As isRich_ starts false, a first balance below 1000 leaves
    // the node as it was loaded.
    if (std::exchange(isRich_, isRich) == isRich) return;
    SpineTools::spChangeAnimation(node_.need<Skeleton>("ani_node"), isRich ? "animation" : "animation2",
                                  true);
    RedPointTools::updateCommonRedCount(node_.need("red_point_node"),
                                        isRich ? RedPointTools::kExclamation : 0, 0.8f);
}

std::string TokenStoreButton::formatTokens(double tokens)
{
    constexpr size_t kLongest = 5;
    if (std::string full = FONTS::format(tokens, true); full.size() <= kLongest) return full;
    std::string brief = FONTS::formatByCount2(tokens, kLongest, true);
    size_t unit = std::string_view("KMBTQ").find(brief.back());
    // Only digits followed by one known unit can be refined; text that already has a point or a
    // comma is returned as it is.
    if (unit == std::string_view::npos || brief.find_first_not_of("0123456789") != brief.size() - 1)
        return brief;
    // Cuts off rather than rounds, so no more is shown than the player has. 12,345 gives 123
    // tenths and "12.3K"; 123,456 gives 1234 tenths, and "123.4K" is too long, so the brief form
    // stays.
    double tenths = std::floor(tokens * 10 / std::pow(1000, static_cast<double>(unit + 1)));
    std::string finer = FONTS::formatNumber(tenths / 10, 1) + brief.back();
    return finer.size() <= kLongest ? finer : brief;
}

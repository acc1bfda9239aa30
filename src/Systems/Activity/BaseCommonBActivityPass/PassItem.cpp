/*
 * Builds a reward cell from a layout and fills in one picture with its amount. showPrize picks the
 * kind and formats the amount; showKind, which a caller may also use directly, sets the picture
 * and the label.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/UI/CreatorUITools.h"

namespace {

// Looks at the single `card` and at `card_list`: a `card` of kind 1 and two packs of kind 1 in the
// list give 3.
int countPassCards(const Value& prize, int kind)
{
    int count = prize["card"][2] == kind;
    for (const Value& pack : prize["card_list"].list()) count += pack[2] == kind;
    return count;
}

// Counts entries, not their amounts: {2, 3}, {2, 0} and {3, 1} give 1 for tier 2.
int countPassStamps(const Value& prize, int tier)
{
    int count = 0;
    for (const Value& pair : prize["stamp_list"].list()) count += pair[1] == tier && pair[2].number() > 0;
    return count;
}

} // namespace

PassItem::PassItem(PassTrack track) : type(track)
{
    CreatorUITools::getInstance().createUi("holiday_pass/ui/pass_item", *this);
    for (PassTrack each : kPassTracks)
        need("bg" + std::to_string(static_cast<int>(each) - 1)).setVisible(each == track);
    need<Button>("kong_btn").setSwallows(false);
}

// The order of the tests decides: a reward with coins and a card shows only the coins. If nothing
// matches, picture and label stay as they are.
void PassItem::showPrize(const Value& prize)
{
    for (const char* kind : {"coins", "chips"})
        if (prize[kind]) return showKind(kind, FONTS::formatByCount4(prize[kind].number(), 5, true));
    if (double tokens = prize["store"].number(); tokens > 0)
        return showKind("store", FONTS::formatByCount4(tokens, 4, true));
    if (prize["wild_card"]) return showKind("wild_card", "1");
    for (int kind : {1, 2})
        if (int count = countPassCards(prize, kind))
            return showKind("card_" + std::to_string(kind), std::to_string(count));
    for (int tier : {2, 3, 4})
        if (int count = countPassStamps(prize, tier))
            return showKind("stamp_" + std::to_string(tier), std::to_string(count));
}

void PassItem::showKind(std::string_view kind, std::string_view amount)
{
    constexpr float kPictureHeight = 92;
    auto& icon = need<Sprite>("icon");
    icon.setPicture(pictureOf(kind));
    // The height is fixed and the width keeps the picture's proportions: 200 by 100 becomes 184 by
    // 92.
    Size natural = Sheets::picture(pictureOf(kind)).size;
    icon.setSize({kPictureHeight * natural.width / natural.height, kPictureHeight});
    icon.setVisible(true);
    need<Label>("lbl").setText(amount);
}

std::string PassItem::pictureOf(std::string_view kind)
{
    return "commonpics/commonRewards/" + std::string(kind == "store" ? "holiday_store_token" : kind) + ".png";
}

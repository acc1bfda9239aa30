/*
 * Builds the pages of the album's rules dialog and registers the popup under the name that opens
 * it. The popup calls makeAlbumRules with the opener's data, which puts together three pages and
 * passes them to RulesDialog with the page to start on. The middle page depends on the running
 * season, so the pages are built anew at each call instead of being kept.
 */
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/Systems/CommonUI/RulesDialog.h"
#include "src/UI/Popup/Popup.h"

namespace {

RulesPages::Page duplicatesPage()
{
    const std::string folder = "#collection/textures/rules/";
    RulesPages::Page page{"DUPLICATES",
                          {{folder + "duplicates.png",
                            "A card that you already have turns into points. Golden cards bring more."}}};
    // The first line holds in both kinds of season. What the points are for does not: they are
    // spent in a shop season and fill a ring otherwise, so exactly one pair of lines follows.
    if (CollectionSeason::isShopSeason()) {
        page.lines.push_back({"cart", "Tap the cart at the top of your album to spend them."});
        page.lines.push_back({"coins", "Buy packs, coins and chips, or save up for a wild card."});
    } else {
        page.lines.push_back({"gift", "The points fill the ring at the top of your album."});
        page.lines.push_back({"coins", "Each full ring is a gift with coins and a card. It opens "
                                       "when you visit the album."});
    }
    return page;
}

/// The data's `index` is the page that is shown first, from 0: the album, the points of duplicates, and the
/// rest.
std::shared_ptr<CreatorNode> makeAlbumRules(const Value& data)
{
    const std::string folder = "#collection/textures/rules/";
    std::vector<RulesPages::Page> pages = {
        {"HOW TO PLAY",
         {{"cards", "Level up, play events and open rewards to win card packs."},
          {folder + "album.png",
           "A set has six normal and two golden cards. Collect all eight to win its coins."},
          {folder + "lock.png", "Every 16 different cards unlock three more sets."}}},
        duplicatesPage(),
        {"MORE CARDS",
         {{"trophy", "Collect enough new normal and golden cards before the season ends to win its prize."},
          {folder + "wild.png",
           "A wild card becomes any card that an unlocked set lacks. Use it before it expires!"},
          {"friends", "Ask your friends for missing cards, and send them your spare ones."}}}};
    // The cap of 2 is the last of the three pages counted from 0, so it must grow with the list.
    // The dialog gets the number counted from 1: index 1 becomes 2, the page of duplicates.
    return std::make_shared<RulesDialog>(std::move(pages), data["index"].countUpTo(2) + 1);
}

const Popup<RulesDialog> collectionRulesPopup("collection_rules_popup",
                                              {"collection", "game_boards", "activity_common"},
                                              makeAlbumRules);

} // namespace

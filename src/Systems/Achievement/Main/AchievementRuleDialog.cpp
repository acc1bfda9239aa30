/*
 * Supplies the texts of the rules popup and leaves their display to RulesDialog. Each page is a
 * heading with three pairs of a picture's name and a sentence. The popup closes itself when the
 * lobby's day changes.
 */
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Achievement/AchievementPackages.h"
#include "src/Systems/CommonUI/RulesDialog.h"

namespace {

/// {startIndex} counts the pages from 0.
class AchievementRuleDialog : public RulesDialog {
public:
    // The base class is given the index plus 1, so 0 opens the first page and 2 the third. The
    // limit of 2 has to grow with the list in pages().
    explicit AchievementRuleDialog(const Value& data)
        : RulesDialog(pages(), data["startIndex"].countUpTo(2) + 1)
    {
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    // This is static because it runs before the base class is constructed, when the object can't
    // be used yet.
    static std::vector<RulesPages::Page> pages()
    {
        return {{"HOW TO PLAY",
                 {{"medal",
                   "Play slots and events to reach goals. Collect each one for its seal, tokens and points."},
                  {"seven", "Every slot has five tasks of its own."},
                  {"gift", "Some achievements stay hidden until you find them."}}},
                {"YOUR LEVEL",
                 {{"star", "Points raise your private level, from Wanderer I to Voyager V."},
                  {"coins", "Every level pays coins and tokens."},
                  {"cart", "It also adds more coins to each pack in the store."}}},
                {"TOKENS",
                 {{"ticket", "Tokens buy prizes, avatars, frames and scenes in the token store."},
                  {"trophy", "Put your favorite seals into your highlights."},
                  {"crown", "Wear the titles that you have won."}}}};
    }
};

const AchievementPopup<AchievementRuleDialog> achievementRulePopup("achievement_rule_dialog");

} // namespace

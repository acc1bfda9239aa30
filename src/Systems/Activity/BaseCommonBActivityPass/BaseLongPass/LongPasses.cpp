/*
 * Declares the popups, the activity centre page, the sidebar icon and the mail item of each long
 * pass while the program's statics are initialised. The factories keep only the pass's name and
 * look up its controller when something is opened, so LongPasses need not exist at that time. Its
 * constructor then makes one controller for each row, and readCollected brings the replies to
 * their collects into one form.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPasses.h"

#include "rules/Pass/LongPassRows.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassCollectDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassSidebarItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassRulesDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailItem.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// The popup's full name is the pass's name plus the suffix, so an empty suffix gives the main
// dialog. `alsoNeeded` adds a third package to the two that each of these popups needs.
template <class Dialog>
void declareLongPassPopup(const std::string& name, const char* suffix, const char* alsoNeeded = nullptr)
{
    // The name is captured by value, because the string in the loop is gone by the time a popup
    // opens.
    auto create = [name](const std::string&, const Value& data) {
        return std::make_shared<Dialog>(LongPasses::of(name), data);
    };
    PopupEntry entry{.create = create, .packages = {{"system", "long_pass"}, {"system", "activity_common"}}};
    if (alsoNeeded) entry.packages.push_back({"system", alsoNeeded});
    PopupController::declare(name + suffix, std::move(entry));
}

// The constant exists only so that its initialiser runs once, before any popup is asked for by
// name.
const bool longPassScreens = [] {
    for (const auto& row : LongPassRows::kAll) {
        std::string name = row.name;
        declareLongPassPopup<BaseLongPassDialog>(name, "");
        declareLongPassPopup<LongPass::BaseCollectAllDialog>(name, "_collect_all");
        declareLongPassPopup<LongPassRulesDialog>(name, "_rules", "game_boards");
        // This dialog takes the pass's state instead of its controller. The state is read at each
        // opening, so it is the current one.
        auto leaderboard = [name](const std::string&, const Value& data) {
            return std::make_shared<BaseRankDialog>(name, LongPasses::of(name).getData(), data);
        };
        PopupController::declare(
            name + "_rank",
            {.create = leaderboard, .packages = {{"system", "pass_common"}, {"system", "activity_common"}}});
        PassMailItem::declare(name);
        ClassRegistry::Entry page(
            name + "/ActivityCenterDialog", [name](const Value& data, const Once<>& closed) {
                auto dialog = std::make_shared<BaseLongPassDialog>(LongPasses::of(name), data);
                dialog->onClosed([closed](const Value&) { closed(); });
                return dialog;
            });
        ClassRegistry::Entry icon(name + "/SidebarItem", [name](const Value&, const Once<>&) {
            return std::make_shared<BaseLongPassSidebarItem>(LongPasses::of(name));
        });
    }
    return true;
}();

const Feature<LongPasses> longPassesFeature;

} // namespace

LongPasses::LongPasses()
{
    for (const auto& pass : LongPassRows::kAll)
        passes_[pass.name] = std::make_shared<BaseLongPassControl>(pass.name, collect_);
}

/// What a bought level wins may stand in the pass's state, as in a reward descriptor, and in a `free_prize`
/// of its own. That of several entries is the pass's list of prizes.
Value LongPasses::readCollected(const Value& reply)
{
    // Without a better holder, the amounts are looked up in the reply itself.
    Value source = reply;
    // A `free_prize` with one entry wins over coins or chips beside it. One with several entries
    // leaves the source as it was. Entries count from 1.
    auto look = [&source](const Value& holder) {
        Value prizes = holder["free_prize"];
        if (prizes.length() == 1)
            source = prizes[1];
        else if (!prizes && (holder["coins"] || holder["chips"]))
            source = holder;
    };
    look(reply);
    // The states are looked at after the reply, so a prize found in a state replaces one found in
    // the reply.
    for (const auto& pass : LongPassRows::kAll) look(reply["activity_data"][std::to_string(pass.id)]);

    // The amounts are added to a copy, so the tests below still see what the server sent.
    Value usual = reply.deepCopy();
    // Each pair holds the reply's name for an amount and the descriptor's name for it. If the
    // reply has no `win` and the source has 500 coins, `win` becomes 500. If the reply already
    // says 200, it stays 200.
    for (auto [paid, described] : {std::pair{"win", "coins"},
                                   {"delta_chips", "chips"},
                                   {"delta_bucks", "bucks"},
                                   {"delta_quest_skip", "quest_skip"}})
        if (double amount = std::max(source[paid].number(), source[described].number());
            amount > 0 && reply[paid].number() <= 0)
            usual.set(paid, amount);
    return usual;
}

/*
 * Builds the cashback promotion's dialog, rules and sidebar item, and registers them by name so
 * that other code can open them without knowing their classes. The main dialog takes its figures
 * from BuckbackBonanzaController and draws them again at each EVENT_DATA_UPDATED, or expires once
 * the promotion is no longer available. A click on the sidebar item opens that dialog, whose
 * buttons lead on to the rules and the web store.
 */
#include "engine/core/Text.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/BuckbackBonanza/BuckbackBonanzaController.h"
#include "src/Systems/CommonUI/RulesDialog.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

using Cashback = BuckbackBonanzaController;

/// Shows what tomorrow brings and the next few tiers, and leads to the web store. It ends with the promotion.
class BuckbackBonanzaMainDialog : public CreatorNode {
public:
    BuckbackBonanzaMainDialog() : CreatorNode("buckback_bonanza/ui/main")
    {
        onClick("root.btn_rules", [this] { cashback_.openRulesDialog(); });
        // The click reads `firstPid_` when it happens, so it passes on the first tier of the
        // latest redraw.
        UICommonButton::create(root().need("store_node"),
                               {"WEB STORE", [this] { cashback_.openWebWithPid(firstPid_); }});
        showFigures();
        // The listener is registered for this dialog as its object. An update can also switch the
        // promotion off, hence the check before redrawing.
        EventCenter::registerObjectEvent(
            Cashback::EVENT_DATA_UPDATED,
            [this](const Value&) { cashback_.isAvailable() ? showFigures() : expire(); }, *this);
    }

private:
    // Runs in the constructor and again at each update, so whatever it sets must bear being set
    // twice.
    void showFigures()
    {
        double paid = cashback_.getTodayMaxWebShopPay();
        root().need<Label>("tomorrow.amount").setText(format("%.2f", cashback_.getTomorrowInboxBuckback()));
        root()
            .need<Label>("tomorrow.paid")
            .setText(paid > 0 ? format("Today's largest web purchase: $%.2f", paid)
                              : "No web purchase yet today");
        CountDownLabel::start(root().need<Label>("tomorrow.time_label"),
                              [this] { return ServerClock::getTsLeftTime(cashback_.getNextCrossDayTs()); },
                              {}, {.before = "In your inbox in "});
        root().need<Label>("line").setText(cashback_.isHighestTierReached()
                                               ? "You have reached the top tier!"
                                               : "The larger the purchase, the more comes back");
        showTiers();
    }

    // Shows the first three tiers of the carousel, which starts at the anchor price, so they are
    // the nearest ones still worth offering. The store button's pid is set here too, and is 0
    // without tiers.
    void showTiers()
    {
        constexpr size_t kMostTiers = 3;
        constexpr float kPitch = 196;
        auto tiers = cashback_.getRecommendCarouselList();
        // The minimum makes this a pure cut; a shorter list is not padded with empty tiers.
        tiers.resize(std::min(tiers.size(), kMostTiers));
        firstPid_ = tiers.empty() ? 0 : tiers.front().pid;
        Node& row = root().need("tiers");
        // Cards of an earlier draw would otherwise stay beneath the new ones.
        row.removeAllChildren();
        // Centres the row on 0: three cards stand at -196, 0 and 196, two at -98 and 98. The size
        // becomes a float before 1 is taken off, as an unsigned 0 would wrap around.
        float x = -kPitch * (static_cast<float>(tiers.size()) - 1) / 2;
        for (int number = 1; const Cashback::Tier& tier : tiers) {
            Node& card = row.add(CreatorUITools::getInstance().createUi("buckback_bonanza/ui/tier"));
            card.setName(format("tier_%d", number++));
            card.setPosition(std::exchange(x, x + kPitch), 0);
            card.need<Label>("price").setText(format("PAY $%.2f", tier.price));
            card.need<Label>("back").setText(format("+%.2f", tier.bucks_back));
        }
    }

    Cashback& cashback_ = Cashback::getInstance();
    double firstPid_ = 0;
};

// The texts are fixed and the data is ignored. The 10% here and in the sidebar caption is written
// out by hand, so it has to be changed together with `kShareBack` in the controller.
std::shared_ptr<CreatorNode> makeBuckbackRules(const Value&)
{
    return std::make_shared<RulesDialog>(std::vector<RulesPages::Page>{
        {"HOW TO PLAY",
         {{"cart", "Buy in the web store, or pay for a purchase on the web."},
          {"ticket", "10% of the day's largest web purchase comes back as Bucks, which pay in the store."},
          {"mail", "Collect them from your inbox on the next day. Each day counts anew."}}}});
}

class BuckbackBonanzaSideItem : public SidebarItem {
public:
    BuckbackBonanzaSideItem() : SidebarItem(Cashback::kKey) { setCaption("10% BACK"); }

    void on_enter_btn_clicked() override
    {
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(Cashback::kKey);
        Cashback::getInstance().openMainDialog();
    }
};

const Popup<BuckbackBonanzaMainDialog> buckbackMainPopup(Cashback::MAIN_DIALOG, {Cashback::kKey});
const Popup<RulesDialog> buckbackRulesPopup(Cashback::RULES_DIALOG,
                                            {Cashback::kKey, "game_boards", "activity_common"},
                                            makeBuckbackRules);

// The first name is the one the controller asks for when the sidebar wants its item. The second
// gives the main dialog a further name, besides its popup registration below MAIN_DIALOG.
const ClassRegistry::Entry buckbackClasses[] = {
    {Cashback::kKey, "BuckbackBonanzaSideItem",
     [](const Value&, const Once<>&) { return std::make_shared<BuckbackBonanzaSideItem>(); }},
    {Cashback::kKey, "ActivityCenterDialog",
     [](const Value&, const Once<>&) { return std::make_shared<BuckbackBonanzaMainDialog>(); }},
};

} // namespace

/*
 * Lays out what the picks have won and has the server pay it. Collecting locks the buttons and
 * sends the request. Payment lets the money and then the packs fly before the dialog hides, and a
 * failure unlocks the buttons for another try. A status update closes the dialog when the prize
 * turns out to be gone and no request is running.
 */
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/Popup.h"

#include <algorithm>

namespace {

// The digits of the n-th entry add up to n, such as "34" for seven prizes and "445" for thirteen.
// A new entry has to keep both its sum and its place.
constexpr BadgeArt::Rows kWinRows{"1",  "2",  "3",  "4",  "5",   "6",   "34", "44",
                                  "45", "55", "56", "66", "445", "455", "555"};

/// Shows what the picks have won, and pays it. Its only way out is to collect.
class Badge_PickWin_Dialog : public CreatorNode {
public:
    Badge_PickWin_Dialog() : CreatorNode("badge/ui/pick_win")
    {
        BadgeArt::playSpine(root().need("spine_ribbon"), "ribbon", "animation", false);
        showPrize();
        BackKey::taps(onClick("root.btn_collect", [this] { collect(); }));
        EventCenter::registerObjectEvent(
            EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS, [this](const Value&) { onStatus(); }, *this);
    }

protected:
    // The back key taps the collect button instead, so that the prize is not left behind.
    bool closesOnBack() const override { return false; }
    void onShow() override
    {
        run(sequence(delay(0.36), call([] { BadgeArt::playSound("pick_win"); })));
    }

private:
    void showPrize()
    {
        constexpr Vec2 kPitch{200, 215};
        constexpr float kWidest = 640;
        auto cells = BadgeArt::fillCells(prizes_, badges_.getPickPrize(), {.size = 180});
        auto places = BadgeArt::places(cells.size(), kWinRows, kPitch);
        float width = kPitch.x;
        for (size_t i = 0; i < cells.size(); ++i) {
            cells[i]->setPosition(places[i]);
            // Places lie around the middle, so a row reaches as far left as right. Three prizes
            // have their last at x = 200, which gives 2 * 200 + 200 = 600.
            width = std::max(width, 2 * places[i].x + kPitch.x);
        }
        // The layout has a fixed set of frames; those without a prize are hidden.
        for (size_t i = 0; i < frames_.children().size(); ++i) {
            frames_.children()[i]->setVisible(i < places.size());
            if (i < places.size()) frames_.children()[i]->setPosition(places[i]);
        }
        // Both holders get one scale, so that frames stay on their prizes. A width of 600 gives
        // 640 / 600, about 1.07, and a single prize stops at 1.4.
        for (Node* holder : {&prizes_, &frames_}) holder->setScale(std::min(1.4f, kWidest / width));
    }

    void collect()
    {
        enableButtons(false);
        // The answer can come after the dialog is gone, so both callbacks go through a handle.
        auto paid = [self = Handle<Badge_PickWin_Dialog>(*this)](const Prize& money, const Prize& packs) {
            if (self) self->onPaid(money, packs);
        };
        auto failed = [self = Handle<Badge_PickWin_Dialog>(*this)] {
            if (self) self->enableButtons(true);
        };
        badges_.sendCollectBadgeBonusGame({paid, failed});
    }

    /// The server may have paid although its answer was lost.
    void onStatus()
    {
        // The locked button doubles as the sign of a running request. Its own callbacks then
        // decide, and a status update cannot cut off the flying prizes.
        bool isCollecting = !root().need<Button>("btn_collect").isTouchable();
        if (!isCollecting && !badges_.hasPickPrize()) hide();
    }

    void onPaid(const Prize& money, const Prize& packs)
    {
        if (!money.empty() || !packs.empty())
            return money.flyFrom(prizes_, [this, packs] { packs.flyFrom(prizes_, [this] { hide(); }); });
        // Nothing was paid out: a prize that is still there can be collected again, otherwise
        // there is nothing left to show.
        badges_.hasPickPrize() ? enableButtons(true) : hide();
    }

    BadgeController& badges_ = BadgeController::getInstance();
    Node& prizes_ = root().need("other_prize");
    Node& frames_ = root().need("prize_node");
};

const Popup<Badge_PickWin_Dialog> badgePickWinPopup("badge_pick_win", {"badge"});

} // namespace

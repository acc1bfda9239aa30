/*
 * Shows the run as a calendar and sells missed days back to the player. showDays() rebuilds the
 * cells from the control's data, settles which day is chosen and hands the price to showOffer(),
 * which sets the texts and keeps the price for buy(). A tap on a missed day changes the choice and
 * draws again. During a purchase the buttons are off and CHANGED events are ignored; the answer,
 * good or bad, ends that state and redraws.
 */
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/BingoAndPainting/PaintingProgress.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

/// The run's days. One that the player has missed can be bought back, and then counts like a visit.
class BingoAndPaintingResignDialog : public CreatorNode {
public:
    using Control = BingoAndPaintingControl;

    BingoAndPaintingResignDialog()
        : CreatorNode(Control::getUiPath("resign")),
          buyButton_(UICommonButton::create(root().need("buy_node"), {"BUY BACK", [this] { buy(); }}))
    {
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(BingoAndPaintingConfig::kName),
                                   {632, 872}, {0, 100}, 420);
        // Needs buyButton_, whose caption it sets, so the button is made in the initializer list.
        showDays();
        EventCenter::registerObjectEvent(
            PaintingProgress::CHANGED,
            [this](const Value&) {
                if (!isBuying_) showDays();
            },
            *this);
        // The cells were drawn for the day that has just ended, so the dialog goes rather than
        // offer stale days.
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    void showDays()
    {
        constexpr int kWeek = 7, kMostDays = 5 * kWeek;
        constexpr float kPitch = 84;
        constexpr double kDay = 86'400;
        Value data = control_.getData(), flags = data["day_flag"];
        int today = data["day"].countUpTo(kMostDays);
        // Whole days of the run: 30.5 days between the two stamps give 30 cells. Without a start
        // stamp the calendar reaches as far as today or the latest day on offer, and in either
        // case no further than five weeks.
        double length = std::floor((data["end_ts"].number() - data["start_ts"].number()) / kDay);
        latest_ = data["max_resign_day"].countUpTo(kMostDays);
        int days = data.has("start_ts") ? Value(length).countUpTo(kMostDays) : std::max(today, latest_);
        // Keeps the player's choice across redraws while it is still for sale. If day 4 was chosen
        // and has just been bought, its flag is 1 and the choice moves to latest_. With nothing on
        // offer latest_ is 0, and so is the choice.
        if (chosen_ == 0 || chosen_ > latest_ || flags[chosen_] == 1) chosen_ = latest_;
        Node& holder = root().need("days");
        holder.removeAllChildren();
        for (int day = 1; day <= days; ++day) {
            Node& cell = holder.add(CreatorUITools::getInstance().createUi(Control::getUiPath("day")));
            cell.setName("day_" + std::to_string(day));
            // Seven cells to a row, centred on the fourth: day 1 is at (-252, 168), day 10 in the
            // second row at (-84, 84).
            cell.setPosition(kPitch * static_cast<float>((day - 1) % kWeek - 3),
                             kPitch * static_cast<float>(2 - (day - 1) / kWeek));
            // Today does not count as missed while it is unplayed; it is drawn as a day ahead.
            bool isPlayed = flags[day] == 1, isMissed = !isPlayed && day < today;
            cell.need("played").setVisible(isPlayed);
            cell.need("tick").setVisible(isPlayed);
            cell.need("missed").setVisible(isMissed);
            cell.need("ahead").setVisible(!isPlayed && !isMissed);
            cell.need("chosen").setVisible(day == chosen_);
            cell.need<Label>("number").setText(std::to_string(day));
            cell.need<Button>("btn").setVisible(isMissed && latest_ > 0);
            cell.need<Button>("btn").onClick([this, day] {
                chosen_ = day;
                showDays();
            });
        }
        showOffer(data["resign_price"].number());
    }

    // With nothing to buy back, the button reads GREAT! and buy() merely hides the dialog.
    void showOffer(double price)
    {
        bool hasMissed = latest_ > 0;
        root().need<Label>("line").setText(
            hasMissed ? "Buy back a day of Bingo & Painting,\nand it counts as if you had played."
                      : "You need no more days!");
        root().need("sale").setVisible(hasMissed && control_.isNearEnding());
        root().need("price").setVisible(hasMissed && price > 0);
        root().need<Label>("price.count").setText(FONTS::format(price, true));
        buyButton_.setCaption(hasMissed ? format("BUY DAY %d", chosen_) : "GREAT!");
        // buy() compares this amount with the player's chips, so the check uses the price that was
        // on screen.
        price_ = price;
    }

    void buy()
    {
        if (latest_ == 0) return hide();
        // Chips equal to the price are enough. Otherwise the dialog makes way for the chip store
        // and no request is sent.
        if (price_ > User::getInstance().getChips()) {
            hide();
            return Ports::Store::openChipStore();
        }
        setBuying(true);
        // Serves success and failure alike. The handle guards against a dialog closed in the
        // meantime, and showDays() makes up for CHANGED events skipped during the purchase.
        auto ended = [self = Handle(*this)] {
            if (!self) return;
            self->setBuying(false);
            self->showDays();
        };
        control_.buyResign(chosen_, {ended, ended});
    }

    void setBuying(bool isBuying)
    {
        isBuying_ = isBuying;
        enableButtons(!isBuying);
    }

    Control& control_ = Control::getInstance();
    UICommonButton& buyButton_;
    // Days count from 1, so 0 stands for no day in both.
    int latest_ = 0, chosen_ = 0;
    double price_ = 0;
    bool isBuying_ = false;
};

/// The sale opens by itself on the last day, when a day costs half.
const Popup<BingoAndPaintingResignDialog> paintingResignPopups[] = {
    {BingoAndPaintingConfig::kResign, {BingoAndPaintingConfig::kName, "activity_common", "game_boards"}},
    {BingoAndPaintingConfig::kSale, {BingoAndPaintingConfig::kName, "activity_common", "game_boards"}}};

} // namespace

/*
 * Lists the player's tickets in a popup and turns expired ones into coins. showTickets builds all
 * rows from the current stock, and builds them again whenever the data blocks are refreshed. A row
 * starts as usable or expired, and a usable one changes over by itself when its countdown ends.
 * Because rows can be replaced while a request is out, the collecting code holds its button by a
 * handle.
 */
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/JackpotBoost/JackpotBoostControl.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The list of the player's tickets, in which expired ones are turned into coins.
class ThemeJackpotBoostInfo : public CreatorNode {
public:
    ThemeJackpotBoostInfo() : CreatorNode("common_theme/boosted_jackpot/ui/ticket_dialog")
    {
        root().need("scrollbar").attach(std::make_shared<CreatorScrollBar>());
        showTickets();
        EventCenter::registerObjectEvent(
            EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { showTickets(); }, *this);
        // The list closes at the change of day and is not rebuilt.
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

private:
    using Ticket = JackpotBoostControl::Ticket;

    void showTickets()
    {
        constexpr size_t kRowsInView = 3;
        constexpr float kPitch = 128;
        auto tickets = JackpotBoostControl::tickets();
        // At least three rows are made. With one ticket, the other two stay as the layout has
        // them.
        size_t rows = std::max(tickets.size(), kRowsInView);
        auto& list = root().need<ScrollView>("ticket_node");
        // The old rows go first, as this method also runs on a list that is already filled.
        list.content().removeAllChildren();
        list.setContentSize({list.width(), kPitch * static_cast<float>(rows)});
        list.setEnabled(rows > kRowsInView);
        root().need("scrollbar").setVisible(rows > kRowsInView);
        root().need("scrollbar").component<CreatorScrollBar>()->setScrollView(list, true);
        for (size_t i = 0; i < rows; ++i) {
            Node& row = list.content().add(
                CreatorUITools::getInstance().createUi("common_theme/boosted_jackpot/ui/ticket_l"));
            row.setName("ticket_" + std::to_string(i + 1));
            // Heights count from the bottom, so the first ticket gets the highest place. Three
            // rows make 384, with middles at 320, 192 and 64.
            row.setPosition(list.width() / 2,
                            list.content().height() - kPitch * (static_cast<float>(i) + 0.5f));
            if (i < tickets.size()) fillRow(row, tickets[i]);
        }
    }

    static void fillRow(Node& row, const Ticket& ticket)
    {
        for (const char* part : {"bg", "info", "available"}) row.need(part).setVisible(true);
        row.need<Label>("info").setText(JackpotBoostControl::percentText(ticket.multiplier) + " COINS");
        if (ticket.isExpired()) return showExpired(row, ticket);
        // A ticket without an expiry always serves and needs no countdown.
        if (!ticket.expiry) return;
        // The countdown is a child of the row, so the row it captures by reference is there as
        // long as the countdown is. At its end the same row turns into an expired one, without a
        // rebuild.
        row.need("available.time_node")
            .add(std::make_shared<CommonCountDownNode>())
            .updateWithTime([ticket] { return ticket.secondsLeft(); },
                            [&row, ticket] { showExpired(row, ticket); });
    }

    // Serves both rows that are expired when built and rows that expire on screen, so it has to
    // undo what fillRow made visible.
    static void showExpired(Node& row, const Ticket& ticket)
    {
        for (const char* part : {"bg", "info"}) row.need(part).setGrey(true);
        row.need("available").setVisible(false);
        row.need("expired").setVisible(true);
        row.need<Label>("expired.lbl")
            .setText(FONTS::formatByCount4(ticket.coinsWhenExpired(), 5, true, true));
        auto& button = row.need<Button>("expired.btn_collect");
        // The ticket is copied into the handler, because the list that showTickets read does not
        // outlive that call.
        button.onClick([&button, ticket] { CollectExpiredTicket(button, ticket); });
    }

    static void CollectExpiredTicket(Button& tapped, const Ticket& ticket)
    {
        auto& control = JackpotBoostControl::getInstance();
        // One conversion runs at a time. A tap on another row is ignored meanwhile, and that row's
        // button stays enabled.
        if (control.isCollecting()) return;
        tapped.setEnabled(false);
        Handle<Button> button(tapped);
        auto markCollected = [button] {
            button->setVisible(false);
            button->parent()->need("collected").setVisible(true);
        };
        // Without a reply the button is enabled again, so the player can retry. If the row is
        // gone, nothing happens.
        auto unanswered = [button] {
            if (button) button->setEnabled(true);
        };
        auto answered = [button, markCollected, unanswered](const Prize& prize) {
            // A refusal ends like a missing reply. If the row was replaced in the meantime, no
            // prize flies, as there is no button to start from.
            if (!button || prize.isRefused()) return unanswered();
            prize.flyFrom(*button, markCollected);
        };
        control.collectExpired(ticket, {answered, unanswered});
    }
};

const Popup<ThemeJackpotBoostInfo> boostInfoPopup("theme_jackpot_boost_popup", {"common_theme"});

} // namespace

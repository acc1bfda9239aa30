/*
 * Shows the dialog after a great jackpot, where a ticket can raise the win before it is collected.
 * The constructor sets the plain win as the result and lists the tickets, choosing the first
 * usable one; playShow then brings the content in and starts the coins rolling. Tapping another
 * ticket changes the choice and rolls again. COLLECT sends the chosen ticket to
 * JackpotBoostControl, and the amount in the reply replaces the result before the dialog hides.
 */
#include "engine/core/Asked.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Common/ScreenControl.h"
#include "src/Config/ThemeList.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/JackpotBoost/JackpotBoostControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

std::string boostTitle(const Value& record)
{
    // A theme that is not in the list gives "A SPECIFIC SLOT" in the title.
    const ThemeEntry* theme = findTheme(static_cast<int>(record["theme_id"].integer()));
    double times = record["jp_multiplier"].number();
    // A multiplier of 10.004 reads "10", 2.5 reads "2.5", and zero or less reads "?".
    std::string multiple =
        times <= 0 ? "?" : format(std::abs(times - std::round(times)) < 0.01 ? "%.0f" : "%.1f", times);
    return "You've got a " + multiple + "X JACKPOT in\n" + (theme ? toUpper(theme->name) : "A SPECIFIC SLOT");
}

/// After a great jackpot: the player picks the ticket that raises it. Where the server has raised it already,
/// or no ticket serves, it only shows the amount. Its result is what the jackpot pays.
class ThemeJackpotBoostCollect : public CreatorNode {
public:
    // The server's boost counts only when the record has a positive boost_win. Otherwise the ratio
    // is 0 and tickets are offered.
    explicit ThemeJackpotBoostCollect(const Value& record)
        : CreatorNode("common_theme/boosted_jackpot/ui/boosted_jackpot", "theme_jackpot_boost_collect"),
          content_(root().need("content")), amount_(content_.need<Label>("coin_node.lbl")),
          jp_base(record["jp_win"].toNumber()), jp_index(record["jp_index"]),
          boost_ratio(record["boost_win"].toNumber() > 0 ? record["boost"].toNumber() : 0)
    {
        isPlayCommonMusicShow = useCommonResolution = false;
        fit();
        // This stands unless a reply brings another amount, so a refused boost still pays the
        // plain win.
        setResult(jp_base);
        content_.setVisible(false);
        content_.need<Label>("lbl").setText(boostTitle(record));
        amount_.shrinkToWidth(amount_.width());
        LabelNumRoll::of(amount_).nrInit(0, 24, FONTS::parseValueWithoutKB);
        // Has to come before the next two lines, which show either the strip or the heap depending
        // on whether there are cells.
        if (boost_ratio <= 0) addTickets();
        for (const char* part : {"ticket_bg", "ticket_node"}) content_.need(part).setVisible(!cells_.empty());
        content_.need("heap").setVisible(cells_.empty());
        HandsFree::taps(
            UICommonButton::create(content_.need("btn_collect"), {"COLLECT", [this] { onClickCollect(); }}));
    }

private:
    using Ticket = JackpotBoostControl::Ticket;

    void addTickets()
    {
        constexpr float kPitch = 180;
        auto& strip = content_.need<ScrollView>("ticket_node");
        auto tickets = JackpotBoostControl::tickets();
        float whole = kPitch * static_cast<float>(tickets.size());
        strip.setContentSize({whole, strip.height()});
        // Few tickets are centred, many start at the left edge and scroll. In a strip 600 wide,
        // two tickets take 360, so their middles lie at (240 + 180) / 2 = 210 and at 390. Four
        // take 720, no room is left over, and the first lies at 90.
        for (float x = (std::max(0.0f, strip.width() - whole) + kPitch) / 2; const Ticket& ticket : tickets) {
            Node& cell = strip.content().add(
                CreatorUITools::getInstance().createUi("common_theme/boosted_jackpot/ui/ticket_s"));
            cell.setName("ticket_" + std::to_string(cells_.size() + 1));
            cell.setPosition(std::exchange(x, x + kPitch), strip.height() / 2);
            // The cell must be listed before fillTicket, which may choose it, because choose
            // lights only cells in this list.
            cells_.push_back(&cell);
            fillTicket(cell, ticket);
        }
    }

    void fillTicket(Node& cell, const Ticket& ticket)
    {
        cell.need<Label>("lbl").setText(JackpotBoostControl::percentText(ticket.multiplier));
        cell.need("expired").setVisible(ticket.isExpired());
        cell.need("btn").setVisible(!ticket.isExpired());
        for (const char* part : {"bg", "lbl"}) cell.need(part).setGrey(ticket.isExpired());
        // An expired ticket gets no tap handler and is never chosen.
        if (ticket.isExpired()) return;
        if (ticket.expiry)
            CountDownLabel::start(cell.need<Label>("time_node"), [ticket] { return ticket.secondsLeft(); });
        // The ticket is captured as a copy, since the list it comes from ends with addTickets.
        cell.need<Button>("btn").onClick([this, &cell, ticket] {
            choose(cell, ticket);
            updateCoinRollLabel();
        });
        // The first usable ticket wins. By the order of tickets() that is one without expiry if
        // there is one, else the one that runs out soonest. The amount is not rolled yet, as the
        // content is still hidden.
        if (!chosen_) choose(cell, ticket);
    }

    void choose(const Node& chosenCell, const Ticket& ticket)
    {
        chosen_ = ticket;
        for (Node* cell : cells_) cell->need("light").setVisible(cell == &chosenCell);
    }

    void updateCoinRollLabel()
    {
        // Without a choice this is the boost the server has applied, or 0.
        double boost = chosen_ ? chosen_->multiplier : boost_ratio;
        content_.need("multi_node").setVisible(boost > 0);
        content_.need<Label>("multi_node.lbl").setText(JackpotBoostControl::percentText(boost));
        // A win of 1000 with a chosen 0.5 rolls to 1500. A boost already applied by the server is
        // shown as a percentage but not added again, so the amount stays at jp_base.
        LabelNumRoll::of(amount_).nrStartRoll({}, JackpotBoostControl::boosted(jp_base, chosen_ ? boost : 0),
                                              1);
    }

    void playShow() override
    {
        auto& frame = root().need<Skeleton>("spine");
        frame.play("show", false);
        frame.queue("idle", true);
        Jukebox::playMusic("boosted_jackpot", {.resPath = "common_theme/boosted_jackpot/sounds/"});
        CreatorNode::playShow();
        // Must follow the base call, so that what it started on the mask is stopped. The mask is
        // then darkened a second later.
        need("mask").stopAll(); // the theme's jackpot stays bright for a moment
        run(sequence(delay(1), call([this] { showMask(true, 0.2, 200); })));
        content_.setOpacity(0);
        // The roll starts before the fade, so the player sees the amount climbing as the content
        // appears.
        content_.run(sequence(delay(1.5), ::show(), call([this] { updateCoinRollLabel(); }), fadeIn(0.3)));
    }

    /// Without a reply the player may try again: the server spends one ticket on a jackpot, however often
    /// asked.
    void onClickCollect()
    {
        // Nothing is to be raised, so the result from the constructor is the final one.
        if (!chosen_) return hide();
        // Keeps a second tap from sending again while the request is out.
        enableButtons(false);
        // The dialog may be gone when the answer comes, so both callbacks check this handle.
        Handle<CreatorNode> self(*this);
        JackpotBoostControl::getInstance().boostJackpot(jp_index, jp_base, *chosen_,
                                                        {[self](const Value& win) {
                                                             // A refusal comes as null. The plain win stays the
                                                             // result, and the dialog closes all the same.
                                                             if (self && win.exists()) self->setResult(win);
                                                             if (self) self->hide();
                                                         },
                                                         [self] {
                                                             if (self) self->enableButtons(true);
                                                         }});
    }

    /// The header and the footer lie above the dialog.
    void fit()
    {
        constexpr float kAboveFooter = 45;
        setScale(ScreenControl::SHRINKSCALE_H());
        // On screens no taller than the design height the dialog is raised by 45 to clear the
        // footer.
        root().setPosition(0, Screen::height() > Screen::kDesignHeight ? 0 : kAboveFooter);
    }

    void onScreenResize() override
    {
        fit();
        setPosition(parent()->fromWorld(position()));
    }

    /// A player would lose the boost by it. Auto spin does so when all else has failed.
    bool closesOnBack() const override { return !Asked::now(); }

    Node& content_;
    Label& amount_;
    const double jp_base;
    const Value jp_index;
    const double boost_ratio; // that the server has applied
    // The cells belong to the strip; these pointers only serve to switch their lights.
    std::vector<Node*> cells_;
    // Empty when the server has applied a boost or no ticket is usable. COLLECT then sends no
    // request.
    std::optional<Ticket> chosen_;
};

const ClassRegistry::Entry boostCollectEntry("common_theme", "boosted_jackpot/ThemeJackpotBoostCollect",
                                             [](const Value& record, const Once<>&) {
                                                 return std::make_shared<ThemeJackpotBoostCollect>(record);
                                             });

} // namespace

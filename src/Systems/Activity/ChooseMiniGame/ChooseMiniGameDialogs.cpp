/*
 * Lets the player pick one of the mini-games on offer, and warns him when leaving his present one
 * costs him something. A tap on a card either sends the switch request or opens the confirm
 * dialog, which gets the new game's id through its data. Both dialogs stay open after the request
 * and hide when the controller's event arrives. Their buttons keep references to entries of the
 * game configuration, so these entries must outlive the dialogs.
 */
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActConfig.h"
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActController.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>

namespace {

using Chooser = ChooseMiniGameActController;
using OfferedGame = ChooseMiniGameActConfig::Game;

ActivityLook lookOfGame(int id)
{
    return ActivityLook::of(ActivityQueries::getActivityName(id));
}

void showGameIcon(Sprite& icon, const OfferedGame& game, float size)
{
    Sheets::load(Chooser::getSheetPathByActId(game.id) + ".plist"); // unless the preload has done it
    icon.setPicture(Chooser::getSmallActSpritePathByActId(game.id, "icon"));
    icon.setSize({size, size});
    // The offset is meant for an icon of 400 units and shrinks with it: at 210, an offset of 20
    // becomes 10.5. It is added to the present position, so a second call on the same icon would
    // move it again.
    icon.setPosition(icon.position() + game.iconOffset * (size / 400));
}

/// Base of the chooser's two dialogs, which end with the event and with a switch.
class ChooserDialog : public ActivityBaseDialogCreator {
protected:
    ChooserDialog(const std::string& layout, const Value& data)
        : ActivityBaseDialogCreator(ChooseMiniGameActConfig::kPackage,
                                    "activities/choose_mini_game/ui/" + layout, data)
    {
        useCommonResolution = false;
        EventCenter::registerObjectEvent(
            EVENTNAMES::CHOOSE_MINI_GAME::ON_RECEIVE_REMOTE_DATA, [this](const Value&) { hide(); }, *this);
    }

    void onShowStart() override { onScreenResize(); }
    void onScreenResize() override
    {
        // The 50 units leave some air around the frame: one of 1000 on a screen of 840 gives 0.8.
        // The height is read at each call, so a frame that makeLower() has cut counts with its new
        // height.
        setScale(std::min(1.f, Screen::height() / (root().need("frame").height() + 50)));
    }

    static void switchTo(int id) { Chooser::getInstance().requestTransferGame(id); }
};

/// A card for each offered game. The player plays his game again, or leaves it for another.
class ChooseMiniGameMainDialog : public ChooserDialog {
public:
    explicit ChooseMiniGameMainDialog(const Value& data) : ChooserDialog("main", data)
    {
        showTimeLeft(root().need<Label>("time_label"), activityName);
        // Offered games without a configuration or controller get no card. The layout below counts
        // the cards, not the offered ids, so no gap is left for them.
        std::vector<const OfferedGame*> games;
        for (int id : Chooser::getChooseGameList())
            if (const auto* game = ChooseMiniGameActConfig::SpecificActConfig(id); game && game->controller())
                games.push_back(game);

        constexpr float kColumn = 300, kRow = 420, kFirstRow = 380; // from the frame's upper edge
        // Up to two cards fill a single row, so the frame loses one row and 34 units more. This
        // must come before the frame is measured, as backdrop and cards are placed by its final
        // height.
        if (games.size() <= 2) makeLower(kRow + 34);
        Size frame = root().need("frame").size();
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName),
                                   {frame.width - 28, frame.height - 28}, {0, frame.height / 5}, 480);
        for (size_t i = 0; i < games.size(); ++i) {
            // Cards go in pairs, and an odd last one is centred. With three, the first two stand
            // at -150 and 150, and the third at 0, one row or 420 units lower.
            bool isAlone = i % 2 == 0 && i + 1 == games.size();
            addCard(*games[i]).setPosition(isAlone ? 0 : (i % 2 == 0 ? -1 : 1) * kColumn / 2,
                                           frame.height / 2 - kFirstRow - static_cast<float>(i / 2) * kRow);
        }
    }

private:
    // The frame shrinks around its centre, so its upper edge sinks by half of what is cut, 227 for
    // 454. The parts at the top move down by as much to keep their place on it.
    void makeLower(float height)
    {
        auto& frame = root().need<Sprite>("frame");
        frame.setPicture("activities/choose_mini_game/nopack/low_frame.png");
        frame.setSize({frame.width(), frame.height() - height});
        for (const char* part : {"title", "time_plate", "clock", "time_label", "default_close"})
            root().need(part).setPosition(root().need(part).position() - Vec2{0, height / 2});
    }

    Node& addCard(const OfferedGame& game)
    {
        constexpr float kIcon = 210;
        Node& card = root().need("games").add(
            CreatorUITools::getInstance().createUi("activities/choose_mini_game/ui/game"));
        card.setName("game_" + std::to_string(game.id));
        const OfferedGame* chosen = ChooseMiniGameActConfig::SpecificActConfig(Chooser::getCurChooseGameId());
        // While the chosen game is untouched, the choice still counts as open: each card says PLAY
        // in green and none is marked as the player's own. Otherwise his card says PLAY AGAIN and
        // the others SWITCH.
        bool isFirstChoice = chosen && chosen->isUntouched();
        // Compares addresses, which relies on the lookup giving the same entry for the same id.
        bool isOwn = chosen == &game && !isFirstChoice;
        Node& parts = card.need("root");
        parts.need("own").setVisible(isOwn);
        showGameIcon(parts.need<Sprite>("icon"), game, kIcon);
        ActionTools::floatingBreathNode(parts.need("icon"));
        parts.need("glow").setColor(lookOfGame(game.id).light);
        parts.need<Label>("name").setText(lookOfGame(game.id).title);
        // The callback refers to the configuration's entry, not to the constructor's list of
        // pointers, which is gone by the time of a tap.
        UICommonButton::create(parts.need("btn_node"), {isFirstChoice ? "PLAY"
                                                        : isOwn       ? "PLAY AGAIN"
                                                                      : "SWITCH",
                                                        [this, &game] { choose(game); },
                                                        3,
                                                        isOwn || isFirstChoice ? "green" : "violet",
                                                        {},
                                                        false,
                                                        isOwn});
        return card;
    }

    /// A switch that costs something is confirmed first.
    void choose(const OfferedGame& game)
    {
        // Looked up at the tap, so that the costs are those of the moment and not of when the card
        // was built.
        const OfferedGame* own = ChooseMiniGameActConfig::SpecificActConfig(Chooser::getCurChooseGameId());
        // Follows `own` without a check, so it may run only behind the null test in `costs`.
        auto applies = [own](const auto& row) { return row.checkCondition(own->state()); };
        // With no game chosen, an untouched one, or a tap on his own, the request goes out at
        // once. With 12 tokens to lose the dialog opens first. With no tokens or boosters it still
        // does if the special booster condition or one of the game's own rows applies.
        bool costs = own && own != &game && !own->isUntouched() &&
                     (own->getCutTokenCnt() > 0 || own->getCutBoosterCnt() > 0 ||
                      own->getSpecialBoosterCondition() || std::ranges::any_of(own->specificDesc, applies));
        if (!costs) return switchTo(game.id);
        Chooser::openConfirmGameDialog({{"openTy", 1}, {"act_id", game.id}});
    }
};

/// Tells what the player gives up with his game.
class ChooseMiniGameConfirmDialog : public ChooserDialog {
public:
    ChooseMiniGameConfirmDialog(const OfferedGame& own, const OfferedGame& next, const Value& data)
        : ChooserDialog("confirm", data), rows_(root().need("rows"))
    {
        ActivityDress::addBackdrop(root().need("dress"), lookOfGame(next.id), {612, 832}, {160, 250}, 480);
        showGameIcon(root().need<Sprite>("from"), own, 170);
        showGameIcon(root().need<Sprite>("to"), next, 200);
        ActionTools::floatingBreathNode(root().need("to"));

        // The first row ends up lowest.
        for (auto row = own.specificDesc.rbegin(); row != own.specificDesc.rend(); ++row)
            if (row->checkCondition(own.state())) addRow(row->spawnDescNode(own.state()));
        // Added after the game's own rows, so the counts stand above them, with the tokens on top.
        addCount("boosters", own.getCutBoosterCnt(), own.getBoosterSpritePath(), "{} BOOSTER(S)");
        addCount("tokens", own.getCutTokenCnt(), own.getTokenSpritePath(), "{} TOKEN(S)");
        // Arranges the rows that are there, so it has to wait until the last one is in.
        EventLayout::adaptRootContentVertical(rows_, 320);

        UICommonButton::create(root().need("stay_node"),
                               {"STAY", [this] { close(); }, 3, "violet", {}, false, false});
        UICommonButton::create(root().need("switch_node"),
                               {"SWITCH", [this, &next] { switchTo(next.id); }, 3});
    }

    /// Null when the data names no game that the player could switch to.
    static std::shared_ptr<CreatorNode> create(const Value& data)
    {
        // Both are checked here because the constructor takes references, which cannot be null.
        const auto *own = ChooseMiniGameActConfig::SpecificActConfig(Chooser::getCurChooseGameId()),
                   *next = ChooseMiniGameActConfig::SpecificActConfig(ActivityQueries::idOf(data["act_id"]));
        return own && next ? std::make_shared<ChooseMiniGameConfirmDialog>(*own, *next, data) : nullptr;
    }

private:
    // Rows from a game's configuration and rows from the count layout get the same height here, so
    // that they stack alike.
    Node& addRow(std::shared_ptr<Node> row)
    {
        row->setSize({0, ChooseMiniGameActConfig::DescRow::height});
        row->setAnchor(0, 0);
        return rows_.add(std::move(row));
    }

    void addCount(const char* name, double count, const std::string& picture, const char* caption)
    {
        if (count <= 0) return;
        Node& row = addRow(CreatorUITools::getInstance().createUi("activities/choose_mini_game/ui/count"));
        row.setName(name);
        row.need<Sprite>("root.icon").setPicture(picture);
        // Set after the picture, so that boosters and tokens come out equally large whatever their
        // pictures measure.
        row.need("root.icon").setSize({88, 88});
        row.need<Label>("root.count").setText(counted(caption, count));
    }

    Node& rows_;
};

const Popup<ChooseMiniGameMainDialog> chooserMainPopup(ChooseMiniGameActConfig::MAIN_DIALOG,
                                                       {ChooseMiniGameActConfig::kPackage,
                                                        "activity_common"});
// Goes through create(), as the constructor needs two games besides the data and these may not be
// found.
const Popup<ChooseMiniGameConfirmDialog> chooserConfirmPopup(ChooseMiniGameActConfig::CONFIRM_DIALOG,
                                                             {ChooseMiniGameActConfig::kPackage,
                                                              "activity_common"},
                                                             ChooseMiniGameConfirmDialog::create);

} // namespace

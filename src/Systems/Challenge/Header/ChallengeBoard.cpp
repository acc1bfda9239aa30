/*
 * Builds the ladder panel, slides it in and out, and runs the showcase and the endless tip on it.
 * The state goes Closed, Opening, Open, Closing and round again; an opening starts only from
 * Closed and a closing only from Open, so a request in mid-slide is dropped and not kept for
 * later. The list's enabled flag doubles as the lock of the showcase: while it is off, neither the
 * back key nor a tap beside the panel closes the board.
 */
#include "src/Systems/Challenge/Header/ChallengeBoard.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/HControllers/Jukebox.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/Header/ChallengeBetMask.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Panel.h"

namespace {

constexpr double kBoardSlide = 10 / 60.0;
constexpr float kBoardDown = 290, kBoardUp = 890;
constexpr int kShowcaseAction = 1;

} // namespace

// The initializers run in the order of declaration and lean on each other: build() loads the
// layout and returns this node, node_move is looked up in it, the list in node_move, and prizeView
// takes the list. Reordering the members in the class would break this.
ChallengeBoard::ChallengeBoard(ChallengeGuideMode mode, Node& opener)
    : opener_(opener), node_move(build().need("node_board.node_move")),
      mission_sv(node_move.need<ListView>("mission_sv")),
      prizeView(mission_sv, mode == ChallengeGuideMode::Off)
{
    if (mode == ChallengeGuideMode::Star)
        node_move.need<Sprite>("sprt_bg").setPicture(
            "#challenge/textures/challenge_node/challenge_node_13.png");
    if (auto* mission = ChallengeControl::getInstance().getMissionConfig()) {
        node_move.need<Label>("label_task").setText(ChallengeBetMask::withTargetBet(mission->desc_main));
        auto& icon = node_move.need<Sprite>("sprt_icon");
        icon.setPicture(std::string("#") + mission->icon_path);
        icon.setPosition(mission->icon_pos_main);
    }
    auto* bar = node_move.need("scroll_bar").component<CreatorScrollBar>();
    bar->setScrollView(mission_sv);
    bar->setDraggable(false);
    // Small shifts of the list leave the tip alone. Opened at offset 120, it survives 125 and goes
    // at 126.
    mission_sv.onMoved([this] {
        if (std::abs(mission_sv.offset() - tipOffset_) > 5) removeEndlessTip();
    });
    // Taps on the panel do not reach the reels behind it.
    Node* panel = &node_move.need("sprt_bg");
    panel->setTouch({.began = [panel](const Touch& touch) { return panel->containsWorld(touch.position); }});
}

Node& ChallengeBoard::build()
{
    setName("challenge_board");
    CreatorUITools::getInstance().createUi("challenge/ui/challenge_board", *this);
    return *this;
}

void ChallengeBoard::updateBoardNode()
{
    if (state != State::Closed) prizeView.reloadData();
}

// --- Opening and closing ---

void ChallengeBoard::showBoard(bool value)
{
    if (value) return open();
    removeEndlessTip();
    if (state != State::Open) return;
    if (invisibleBtn) invisibleBtn->removeFromParent();
    slide(kBoardUp, State::Closing, [this] {
        state = State::Closed;
        node_move.setVisible(false);
        opener_.setVisible(true);
    });
}

void ChallengeBoard::open()
{
    if (state != State::Closed) return;
    Panel::open(node_move, [this] {
        if (mission_sv.isEnabled()) showBoard(false);
    });
    opener_.setVisible(false);
    node_move.setVisible(true);
    Jukebox::playMusic("Tab_popups_open", {.resPath = ChallengeConfig::kSounds});
    slide(kBoardDown, State::Opening, [this] {
        state = State::Open;
        addCatcher();
    });
    // This has to follow slide(), which has set Opening by now; in Closed the reload would be
    // skipped. So the rows are reloaded at each opening.
    updateBoardNode();
}

void ChallengeBoard::slide(float y, State during, std::function<void()> arrived)
{
    state = during;
    node_move.run(
        sequence(eased(ease::sineInOut, moveTo(kBoardSlide, {node_move.x(), y})), call(std::move(arrived))));
}

/// It lies above the theme with its header and footer, sees the touches that begin beside the panel, and lets
/// them pass.
void ChallengeBoard::addCatcher()
{
    invisibleBtn = SlotUIManager::getInstance().footerHeaderTopLayer->add(std::make_shared<Node>());
    auto isBeside = [panel = Handle<Node>(node_move.need("sprt_bg"))](const Touch& touch) {
        return panel && !panel->containsWorld(touch.position);
    };
    // The catcher lies in another layer and may outlive the panel. Then the handle is empty,
    // isBeside() gives false, and the test stops before it touches a member of the board.
    auto ended = [this, isBeside](const Touch& touch) {
        if (isBeside(touch) && mission_sv.isEnabled()) showBoard(false);
    };
    invisibleBtn->setTouch({.began = isBeside, .ended = ended, .swallows = false});
}

void ChallengeBoard::onExit()
{
    if (invisibleBtn) invisibleBtn->removeFromParent();
}

// --- The showcase ---

void ChallengeBoard::showBoardOnUnlock(const Once<>& callback, double time)
{
    endShowcase();
    showcaseEnded_ = {[callback] { callback(); }, [callback] { callback(); }};
    open();
    mission_sv.jumpTo(0);
    mission_sv.setEnabled(false);
    // With the default of 3 seconds the scroll starts 10/60 + 0.5, about 0.67 seconds after the
    // call, when the panel has arrived, and the showcase ends at about 3.67.
    run(sequence(delay(kBoardSlide + 0.5), call([this, time] { prizeView.scrollToLevel(1, time); }),
                 delay(time), call([this] { endShowcase(); })),
        kShowcaseAction);
}

void ChallengeBoard::endShowcase()
{
    stop(kShowcaseAction);
    mission_sv.setEnabled(true);
    // The member is emptied before the callback runs, so the callback can start another showcase
    // without losing the new one's callback.
    std::exchange(showcaseEnded_, {})();
}

// --- The endless tip ---

void ChallengeBoard::toggleEndlessTip()
{
    if (endlessTip) {
        // The mark is set when the tip has finished growing, so a second toggle in the first 0.3
        // seconds is ignored.
        if (endlessTip->marks()["state"]) removeEndlessTip();
        return;
    }
    Node* tip = &add(CreatorUITools::getInstance().createUi("challenge/ui/endless_tip"));
    endlessTip = Handle<Node>(*tip);
    tipOffset_ = mission_sv.offset();
    tip->setPosition(12, -205);
    ActionTools::scaleShow(*tip, 0, 0.3, [tip] { tip->mark("state", true); });
    tip->run(sequence(delay(5), removeSelf()));
    Jukebox::playMusic("common_popups_open");
}

void ChallengeBoard::removeEndlessTip()
{
    if (auto tip = std::exchange(endlessTip, {})) tip->removeFromParent();
}

/*
 * Draws the painting board from the control's data and lets the player collect the prizes of
 * completed lines. showState() carries the data to the screen: it covers the canvas, fills
 * missions, lines, buttons and gallery, and once the dialog is open lets newly earned tiles fly
 * off. The constructor builds the line and mission nodes first, since showState() looks them up.
 * While a prize is being collected, isBusy_ holds back popups, closing by the play button and
 * redraws by the CHANGED event; collect() redraws when the answer comes and again when the prize
 * has landed.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "rules/BingoAndPainting/PaintingRules.h"
#include "rules/Profile/ProfileItems.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/BingoAndPainting/PaintingCanvas.h"
#include "src/Systems/BingoAndPainting/PaintingLine.h"
#include "src/Systems/BingoAndPainting/PaintingMissions.h"
#include "src/Systems/BingoAndPainting/PaintingProgress.h"
#include "src/Systems/CommonRewards/CollectInTurn.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

namespace {

using PaintingRules::kMissions;
using PaintingRules::kTargets;

/// The board: the missions above the picture, the lines' prizes beside it, and on tall screens the pictures
/// of earlier runs. Tiles that were earned since the last visit fly off.
class BingoAndPaintingMainDialog : public ActivityScreen {
public:
    using Control = BingoAndPaintingControl;

    explicit BingoAndPaintingMainDialog(const Value& data)
        : ActivityScreen(BingoAndPaintingConfig::kName, Control::getUiPath("main"), data),
          canvas_(root().need("board.canvas").add(std::make_shared<PaintingCanvas>())),
          playButton_(UICommonButton::create(root().need("bottom.play_node"), {"", [this] { play(); }}))
    {
        useCommonResolution = false;
        onClick("root.top.btn_close", [this] { close(); });
        onClick("root.top.btn_rules", [this] { openOver(BingoAndPaintingConfig::kAdvert); });
        onClick("root.bottom.btn_tasks", [this] { openOver(BingoAndPaintingConfig::kTasks); });
        onClick("root.bottom.btn_days", [this] { openOver(BingoAndPaintingConfig::kResign); });
        canvas_.onTap([this](int cell) { openOver(BingoAndPaintingConfig::kTasks, {{"cell", cell}}); });
        CountDownLabel::start(
            root().need<Label>("top.time.label"), [this] { return control_.getActOverTS(); },
            [this] {
                onCountDownEndDo();
                close(true);
            });
        // showLines() reads lines_ at line - 1, so the lines are added in order, starting with 1.
        for (int line = 1; line <= kTargets; ++line) {
            lines_.push_back(
                &root().need("board.lines").add(std::make_shared<PaintingLine>(line, [this, line] {
                    tapLine(line);
                })));
            lines_.back()->setPosition(0, yOf(line));
        }
        addMissions();
        EventCenter::registerObjectEvent(
            PaintingProgress::CHANGED,
            [this](const Value&) {
                // Skipping the redraw loses nothing, as collect() ends with a showState() that
                // reads the data afresh.
                if (!isBusy_) showState();
            },
            *this);
        // The layout is set by hand before the first drawing. isOpen_ is still false here, so this
        // showState() lets no tile fly yet.
        onScreenResize();
        showState();
    }

private:
    static float yOf(int line) { return PaintingCanvas::kTile * static_cast<float>(3 - line); }

    void addMissions()
    {
        for (int mission = 1; mission <= kMissions; ++mission) {
            Node& head = root()
                             .need("board.missions")
                             .add(CreatorUITools::getInstance().createUi(Control::getUiPath("mission")));
            // showMissions() finds the head by this name, so the two must change together.
            head.setName("mission_" + std::to_string(mission));
            // The same pitch as the tiles keeps a head above its column: mission 1 is at -192,
            // mission 3 at 0.
            head.setPosition(PaintingCanvas::kTile * static_cast<float>(mission - 3), 0);
            for (const char* text : {"task", "count"}) head.need<Label>(text).shrinkToWidth(90);
            head.need<Button>("btn").onClick([this, mission] {
                // The mission's first tile. With five targets, mission 3 would ask for tile 2 * 5
                // + 1 = 11; the task dialog goes on to a later one if that tile is no longer
                // listed.
                openOver(BingoAndPaintingConfig::kTasks, {{"cell", (mission - 1) * kTargets + 1}});
            });
        }
    }

    // --- The state ---

    void showState()
    {
        Value data = control_.getData();
        if (data.empty()) return;
        Value shown = control_.getCompleteCache();
        canvas_.showPicture(data["bg_num"].integer());
        // The covers follow the cache of tiles already shown as uncovered, not the progress
        // itself. A tile earned since then is therefore covered at first, which gives
        // uncoverNewTiles() something to lift off.
        canvas_.cover([&shown](int cell) { return shown[cell].boolean(); }, true);
        showMissions(data["mission_info"]);
        showLines(data);
        showButtons(data);
        showGallery();
        // This must come after cover(), which creates the tiles that fly.
        if (isOpen_) uncoverNewTiles(data["mission_info"]);
    }

    // Shows the target that the mission is working on, the one after those finished. With finish
    // 2, current 30 and a third target of 50, the label reads 30/50 and the bar stands at 60.
    void showMissions(const Value& missions)
    {
        for (int number = 1; number <= kMissions; ++number) {
            Value mission = missions[number];
            int finish = mission["finish"].countUpTo(kTargets);
            bool isDone = finish == kTargets;
            // A finished mission has no next target, so the index stops at the last one. Its
            // current value is then set to that target, which fills the bar whatever the data
            // says.
            double target = mission["target"][std::min(finish + 1, kTargets)].number();
            double current = isDone ? target : std::min(mission["current"].number(), target);
            std::string deed = mission["deed"].text();
            Node& head = root().need("board.missions.mission_" + std::to_string(number));
            head.need<Sprite>("icon").setPicture(PaintingMissions::pictureOf(deed));
            head.need("done").setVisible(isDone);
            head.need<Label>("task").setText(PaintingMissions::nameOf(deed));
            head.need<Label>("count").setText(numberText(current) + "/" + numberText(target));
            // The floor of 1 keeps a missing or zero target from dividing by zero; the bar is then
            // empty.
            head.need<ProgressBar>("bar").setPercentage(100 * current / std::max(target, 1.0));
        }
    }

    void showLines(const Value& data)
    {
        using State = PaintingLine::State;
        int complete = control_.getTaskProgress().lines;
        for (int line = 1; line <= kTargets; ++line) {
            bool isCollected = data["collect_flag"][line].number() > 0;
            lines_[static_cast<size_t>(line - 1)]->show(Rewards::described(data["prize_list"][line]),
                                                        isCollected        ? State::Collected
                                                        : line <= complete ? State::Ready
                                                                           : State::Open);
        }
    }

    void showButtons(const Value& data)
    {
        // The caption has to match what play() does: with prizes waiting it collects them, with
        // none it closes the dialog.
        int waiting = control_.getUnCollectRewardCnt();
        playButton_.setCaption(waiting > 1 ? "COLLECT ALL" : waiting == 1 ? "COLLECT" : "KEEP PLAYING");
        bool hasMissedDay = data["max_resign_day"].number() > 0;
        root().need("bottom.btn_days").setVisible(hasMissedDay);
        RedPointTools::updateCommonRedCount(root().need("bottom.days_red"),
                                            hasMissedDay ? RedPointTools::kExclamation : 0);
    }

    /// Won pictures hang there in colour. Those of earlier runs and of the token store are dim, later ones
    /// unknown.
    void showGallery()
    {
        constexpr float kPitch = 108;
        Node& row = root().need("gallery.pictures");
        row.removeAllChildren();
        Value owned = DataCenter::get("user.bg_list");
        auto offered = control_.getExpiredBackground();
        for (int place = 0; place < PaintingRules::kPictures; ++place) {
            int number = PaintingRules::kFirstPicture + place;
            Node& cell = row.add(std::make_shared<Node>());
            // Centres the row on 0: five pictures would stand at -216, -108, 0, 108 and 216.
            cell.setPosition(kPitch * (static_cast<float>(place) - (PaintingRules::kPictures - 1) / 2.f), 0);
            std::string path = "background_small_" + std::to_string(number) + "/nopack/painting.png";
            bool isWon = ProfileItems::kBackground.isOwned(owned, number);
            bool isKnown = isWon || number <= control_.getData()["bg_num"].integer() ||
                           std::ranges::count(offered, number) > 0;
            // A known picture whose file is not there yet is left as a bare frame, just like an
            // unknown one.
            if (isKnown && Files::exists(path)) {
                Node& picture = cell.add(std::make_shared<Sprite>(path));
                picture.setSize({88, 88});
                if (!isWon) picture.setColor({90, 74, 130});
            }
            cell.add(std::make_shared<Sprite>(
                BingoAndPaintingConfig::kResources.file("nopack/gallery_frame.png")));
        }
    }

    // --- Progress since the last visit ---

    void uncoverNewTiles(const Value& missions)
    {
        // kFlight covers the 0.18 + 0.35 = 0.53 seconds that PaintingCanvas::uncover() takes after
        // its wait. Three new tiles start at 0.2, 0.32 and 0.44, wait ends at 0.56, and the line's
        // sound comes at 1.16, after the last has gone.
        constexpr double kStep = 0.12, kFlight = 0.6;
        Value shown = control_.getCompleteCache();
        double wait = 0.2;
        for (int cell = 1; cell <= kMissions * kTargets; ++cell) {
            auto [line, mission] = PaintingCanvas::placeOf(cell);
            if (shown[cell].boolean() || missions[mission]["finish"].integer() < line) continue;
            canvas_.uncover(cell, wait);
            // Noted when the flight is planned, not when it ends, so that the next showState()
            // does not lift the same tile again.
            control_.saveCompleteCacheByIndex(cell);
            wait += kStep;
        }
        if (control_.checkNewRewardUnlock().empty()) return;
        control_.saveRewardUnlock();
        run(sequence(delay(wait + kFlight), call([this] { control_.playMusic("line"); })));
    }

    // --- Taps ---

    void play()
    {
        if (control_.getUnCollectRewardCnt() > 0) return collectAll();
        if (!isBusy_) close();
    }

    void collectAll()
    {
        // The check is made again when the turn comes, since the prizes may have been collected
        // during the wait. Passing no line asks for everything that waits.
        whenFree([this] {
            if (control_.getUnCollectRewardCnt() > 0) collect({}, root().need("fly_node"));
        });
    }

    bool canCollect(int line) const
    {
        return line <= control_.getTaskProgress().lines &&
               control_.getData()["collect_flag"][line].number() <= 0;
    }

    void tapLine(int line)
    {
        // A line that is still open, or already collected, leads to the tasks instead.
        canCollect(line) ? collectLine(line) : openOver(BingoAndPaintingConfig::kTasks);
    }

    void collectLine(int line)
    {
        whenFree([this, line] {
            if (canCollect(line)) collect(line, lines_[static_cast<size_t>(line - 1)]->items());
        });
    }

    void whenFree(const std::function<void()>& collect)
    {
        collectInTurn(
            *this, [this] { return isBusy_; }, collect);
    }

    /// The prize flies from a node that showState() leaves alone.
    void collect(std::optional<int> line, Node& from)
    {
        // Set before the request goes out, so that nothing redraws or opens a popup between the
        // tap and the answer.
        isBusy_ = true;
        Node& source = root().need("fly_node");
        source.setPosition(root().fromWorld(from.toWorld({})));
        // The dialog may be gone when the answer or the end of the flight comes, so both steps
        // test the handle before they touch it.
        auto answered = [self = Handle(*this), &source](const Prize& prize) {
            if (!self) return;
            auto settle = [self] {
                if (!self) return;
                self->isBusy_ = false;
                self->root().need("fly_node").setPosition(0, 0);
                self->showState();
            };
            // Drawn while isBusy_ is still set: the board already shows the new state under the
            // flying prize. A refused prize has no flight and settles at once.
            self->showState();
            prize.isRefused() ? settle() : prize.flyFrom(source, settle);
        };
        // A failed request takes the same path with an empty Prize, so that isBusy_ does not stay
        // set.
        control_.collectReward(line, {answered, [answered] { answered({}); }});
    }

    void openOver(const char* popup, const Value& data = {})
    {
        if (!isBusy_) PopupController::getInstance().popupDialogDirectly(popup, data);
    }

    // --- Opening and closing ---

    void onShowStart() override
    {
        control_.playBgMusic(control_.getTaskProgress().lines == kTargets ? 2 : 1);
        if (!control_.getInboxExpireData().empty()) openOver(BingoAndPaintingConfig::kInboxRewards);
    }

    void showAfterFunc() override
    {
        // From here on showState() may uncover tiles, so their flight is not spent before the
        // dialog can be seen.
        isOpen_ = true;
        ActivitySidebarController::getInstance().removeTipWithKey(BingoAndPaintingConfig::kName);
        if (!isBusy_) showState();
    }

    void onExit() override
    {
        control_.recoverLastMusic();
        ActivityScreen::onExit();
    }

    /// On a low screen the board lies close below the title; a tall one has room for easel and gallery.
    void onScreenResize() override
    {
        // Room is the height beyond 960. At 1260 it is 300: top lands at 630 - 24 = 606, the board
        // at 606 - 164 - 386 - 18 = 38, bottom at 68 - 630 + 24 = -538, and easel and gallery show
        // because 300 > 240.
        constexpr float kLeastHeight = 960, kGalleryRoom = 240, kBoardTop = 386, kTop = 164;
        float height = Screen::height(), room = std::max(0.f, height - kLeastHeight);
        Node &background = root().need("background"), &board = root().need("board");
        // The larger ratio wins, so the background fills both directions, and it is never shrunk
        // below its own size.
        background.setScale(
            std::max({1.f, height / background.height(), Screen::width() / background.width()}));
        root().need("top").setPosition(0, height / 2 - room * 0.08f);
        board.setPosition(0, root().need("top").y() - kTop - kBoardTop - room * 0.06f);
        root().need("easel").setPosition(-74, board.y() - 30);
        root().need("easel").setVisible(room > kGalleryRoom);
        root().need("gallery").setVisible(room > kGalleryRoom);
        root().need("bottom").setPosition(0, 68 - height / 2 + room * 0.08f);
        // Halfway between the board's lower part and the bottom bar, so both must have been placed
        // before.
        root().need("gallery").setPosition(0, (board.y() - 276 + root().need("bottom").y() + 50) / 2);
    }

    Control& control_ = Control::getInstance();
    PaintingCanvas& canvas_;
    UICommonButton& playButton_;
    // Points to nodes that live under "board.lines"; line n is at index n - 1.
    std::vector<PaintingLine*> lines_;
    bool isOpen_ = false, isBusy_ = false;
};

const Popup<BingoAndPaintingMainDialog> paintingMainPopup(BingoAndPaintingConfig::kMain,
                                                          {BingoAndPaintingConfig::kName, "activity_common",
                                                           "game_boards"});

} // namespace

/*
 * Shows a short message in the overlay, at a height that covers little of the dialog in front. The
 * constructor places the banner and starts its timers: one for its stay, one that checks
 * repeatedly for a new dialog. A banner made by show also watches the dialog in front and goes
 * with it. All exits lead through leaveScreen, which stops those timers first.
 */
#include "src/UI/Banner.h"

#include "engine/core/Clock.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UsedParts.h"

#include <algorithm>
#include <climits>

namespace {

constexpr float kWidest = 540, kHalfHeight = 56;
constexpr float kBelowTop = 116; // leaves the coins above it and the game below it in sight
constexpr double kStay = 2.6, kMove = 0.25;
constexpr double kDialogStandsStill = 0.4; // after it has opened

/// The highest place in a dialog at which as little as possible is covered, and above all no button.
float freePlaceIn(const CreatorNode& dialog)
{
    // Tries places 20 apart, measured from the upper edge, and adds up the weights of the parts
    // that the banner would overlap. A place over one button (9) loses to one over two plain parts
    // (3 + 3 = 6).
    constexpr float kStep = 20;
    std::vector<std::pair<Rect, int>> parts;
    eachUsedPart(dialog, [&](const Node& part, const Rect& box) {
        int weight = dynamic_cast<const Button*>(&part) ? 9 : part.clipsTouches() ? 1 : 3;
        parts.emplace_back(dialog.world().bounds(box), weight);
    });
    float best = kBelowTop;
    int least = INT_MAX;
    for (float place = kBelowTop; place <= Screen::height() - kHalfHeight; place += kStep) {
        int covered = 0;
        for (const auto& [box, weight] : parts) {
            // Places count from the top, but boxes from the bottom, so the place is turned over
            // before comparing.
            float below = Screen::height() - place;
            if (box.y < below + kHalfHeight && box.top() > below - kHalfHeight) covered += weight;
        }
        // An equal sum does not win, which keeps the highest of equally good places.
        if (covered >= least) continue;
        least = covered;
        best = place;
    }
    return best;
}

std::shared_ptr<CreatorNode> topDialog()
{
    auto dialogs = PopupController::getInstance().openDialogs();
    return dialogs.empty() ? nullptr : dialogs.back();
}

/// From the upper edge.
float placeBelowTop()
{
    auto dialog = topDialog();
    if (!dialog) return kBelowTop;
    auto header = dialog->headerHeight();
    // With a header of 100 the centre goes to 100 + 56 = 156, just under it; with one of 40 the
    // result is 96, so 116 holds.
    return header ? std::max(kBelowTop, *header + kHalfHeight) : freePlaceIn(*dialog);
}

Vec2 freePlace()
{
    return {Screen::width() / 2, Screen::height() - placeBelowTop()};
}

void leaveScreen(Node& banner)
{
    // Ends the stay timer and the checks, which could otherwise start a second exit during the
    // fade.
    banner.stopAll();
    banner.run(sequence(fadeOut(kMove), removeSelf()));
}

} // namespace

void Banner::show(std::string_view message)
{
    assure(message);
    // assure has just removed the earlier banner and added the new one, so the name finds the new
    // one.
    Stage::shared().overlay().need<Banner>("banner").leaveWithDialog();
}

void Banner::assure(std::string_view message)
{
    Scene& overlay = Stage::shared().overlay();
    if (Node* before = overlay.find("banner")) before->removeFromParent();
    overlay.add(std::make_shared<Banner>(message));
}

void Banner::announce(std::string message)
{
    // The closure owns the text, since it runs later and show takes just a view.
    OnScreen::await(Layer::Bubble, [message = std::move(message)] { show(message); });
}

Banner::Banner(std::string_view message) : shownAt_(Clock::now())
{
    // Remembered so that makeRoom can tell a dialog that opened later from one that was already
    // there.
    for (const auto& dialog : PopupController::getInstance().openDialogs())
        dialogsBefore_.emplace_back(dialog);
    setName("banner");
    OnScreen::on(Layer::Bubble, *this);
    CreatorUITools::getInstance().createUi("commonUi/ui/banner_node", *this);
    auto& desc = need<Label>("desc");
    desc.shrinkToWidth(kWidest);
    desc.setText(message);
    need<Button>("btn_close").onClick([this] { leaveScreen(*this); });
    setPosition(freePlace());
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { setPosition(freePlace()); }, *this);
    run(forever(sequence(delay(kDialogStandsStill), call([this] { makeRoom(); }))));
    setScale(0.6f);
    setOpacity(0);
    run(together(fadeIn(kMove), eased(ease::backOut, scaleTo(kMove, 1))));
    // Counted from the start, fade-in included: with the fade-out the banner is gone after about
    // 2.6 + 0.25 = 2.85 s.
    run(sequence(delay(kStay), call([this] {
                     LateTap::onClose(need("btn_close"));
                     leaveScreen(*this);
                 })));
}

/// A dialog that closes in the same moment has only asked for the notice.
void Banner::leaveWithDialog()
{
    run(sequence(delay(kDialogStandsStill), call([this] {
                     auto dialog = topDialog();
                     if (!dialog) return;
                     // Checked in each frame until the dialog hides or is gone; leaveScreen then
                     // stops this check as well.
                     run(eachFrame([this, subject = Handle<CreatorNode>(*dialog)](double) {
                         if (!subject || subject->isHiding()) leaveScreen(*this);
                     }));
                 })));
}

void Banner::makeRoom()
{
    constexpr double kRead = 0.9;
    Handle<CreatorNode> dialog(topDialog());
    if (dialog && Clock::now() - shownAt_ >= kRead && std::ranges::count(dialogsBefore_, dialog) == 0)
        return leaveScreen(*this);
    // True when the same dialog was in front at the previous check, 0.4 s ago. For a dialog that
    // opens right after the banner, the check at 0.4 s notes it, the one at 0.8 s moves the
    // banner, and the one at 1.2 s, past kRead, makes it leave.
    bool standsStill = std::exchange(dialog_, dialog) == dialog;
    // hasRoomIn_ limits this to one move for a dialog, as long as no other one takes its place.
    if (dialog && standsStill && std::exchange(hasRoomIn_, dialog) != dialog) run(moveTo(kMove, freePlace()));
}

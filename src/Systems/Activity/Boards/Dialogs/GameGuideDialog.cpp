#include "src/Systems/Activity/Boards/Dialogs/GameGuideDialog.h"

#include "engine/core/Asked.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/UsedParts.h"

GameGuideDialog::GameGuideDialog(const MiniGameController& game, const Value& data)
    : ActivityBaseDialogCreator(game.getActivityName(), "game_boards/ui/guide", data)
{
    useCommonResolution = isPlayCommonMusicClose = false; // the next speech follows at once
    if (auto target = data["node"].object<Node>()) target_ = *target;
    root().need<Sprite>("speech.hero").setPicture(game.getPicturePath("hero.png"));
    root().need<Label>("speech.text").setText(data["text"].text());
    onClick("root.btn_next", [this] {
        if (lifted_.isNew()) return;
        pressTapped();
        hide();
    });
}

/// A tap on the button that the guide speaks of presses it too, unless the guide goes on. What the speech
/// covers is not meant.
void GameGuideDialog::pressTapped()
{
    constexpr double kUntilClosed = 0.2;
    Vec2 place = Stage::shared().touches().touchedWhere();
    for (const char* part : {"speech.bg", "speech.hero"})
        if (root().need(part).containsWorld(place)) return;
    Button* tapped = target_ ? BoardKit::buttonAt(*target_, place) : nullptr;
    if (!tapped) return;
    auto press = [button = Handle<Button>(*tapped)] {
        Asked asked(true);
        if (button && OnScreen::isFree(Layer::Dialog, button.get())) button->click();
    };
    TimerCallFunc::addCallFunc(press, kUntilClosed, "GameGuideDialog");
}

void GameGuideDialog::playShow()
{
    if (isHiding()) return; // closed in the frame in which it opened
    placeSpeech();
    if (target_) lifted_.lift(*target_, root().need("lifted"));
    ActionTools::scaleShow(root().need("speech"), 0, 0.2);
}

/// The speech stands in the half of the screen that the node leaves free, and covers nothing that it
/// explains.
void GameGuideDialog::placeSpeech()
{
    constexpr float kHalfSpeech = 140;
    if (!target_) return;
    float y = root().fromWorld(target_->worldCenter()).y, gap = Screen::height() * 0.29f;
    float highest = Screen::height() / 2 - kHalfSpeech;
    eachUsedPart(*target_, [&](const Node&, const Rect& box) {
        for (float edge : {box.y, box.top()}) {
            float reach = root().fromWorld(target_->toWorld({0, edge})).y - y;
            gap = std::max(gap, (y < 0 ? reach : -reach) + kHalfSpeech);
        }
    });
    root().need("speech").setPosition(0, std::clamp(y < 0 ? y + gap : y - gap, -highest, highest));
}

/// The lifted node follows its old place from the next frame on.
void GameGuideDialog::onScreenResize()
{
    run(sequence(delay(0.05), call([this] { placeSpeech(); })));
}

double GameGuideDialog::playHide()
{
    enableButtons(true); // hide() has also switched off those of the lifted node
    lifted_.putBack();
    return 0;
}

void GameGuideDialog::onExit()
{
    lifted_.putBack();
    ActivityBaseDialogCreator::onExit();
}

/*
 * Puts up the login scene with its loading screen and shows on it how far the downloads are.
 * openScene() runs the scene before it creates the view, so when no view is registered the scene
 * and its back key still stand and the caller gets an empty handle. showDownload() moves the bar
 * whether or not addDownloadLabel() has made its label.
 */
#include "src/Controllers/Login/LoadingView.h"

#include "engine/core/Text.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <cmath>

Handle<LoadingView> LoadingView::openScene()
{
    ScreenControl::getInstance(); // a window may get another shape as soon as it is shown
    auto scene = std::make_shared<Scene>("LoginScene");
    Stage::shared().runScene(scene);
    BackKey::listen(*scene, [] { PopupController::getInstance().popupDialogDirectly("exit"); });
    auto view = ClassRegistry::create<LoadingView>("UI/LoginView");
    if (!view) return {};
    view->setName("LoginView");
    view->setPosition(Screen::center());
    scene->add(view);
    OnScreen::on(Layer::Loading, *view);
    return view;
}

bool LoadingView::addDownloadLabel()
{
    Node* place = root().find("progress_node");
    // A layout without progress_node gives false too, and keeps the screen's own words.
    if (newProcess_ || !place) return false;
    if (lbProcess) lbProcess->setVisible(false);
    auto& label = place->add(std::make_shared<Label>("loading/fonts/game_loading_jzfnt.fnt", 26));
    label.setText("Checking Game Resource...");
    label.setPosition(5, -36);
    newProcess_ = label;
    return true;
}

void LoadingView::showDownload(double received, double total)
{
    constexpr double kKilobyte = 1000;
    if (newProcess_)
        newProcess_->setText(format("Loading Game Resource (%.0f KB/%.0f KB)",
                                    std::floor(received / kKilobyte), std::floor(total / kKilobyte)));
    // The last percent is held back for the preload: with 3000 of 3000 bytes received the bar
    // stops at 99, and reaches 100 only when a later call finds the preload finished.
    double shown = std::min(100 * received / total, isLobbyResourcePreloadFinished() ? 100.0 : 99.0);
    if (processBar && processBar->getPercentage() < shown) processBar->setPercentage(shown);
}

void LoadingView::pulsePlayButton()
{
    Node* button = root().find("bottom_node.play_btn");
    // A second endless action would scale the same button against the first.
    if (isPulsing_ || !button) return;
    isPulsing_ = true;
    button->run(forever(sequence(scaleTo(0.2, 1.05f), scaleTo(0.4, 0.95f), scaleTo(0.2, 1))));
}

/*
 * Builds one of four notices from a single layout, picked by the subject given at construction.
 * The constructor sets the picture, then one method for the subject fills the title, the text and
 * the buttons, which go through addButton(). What a button does goes through event_, the same
 * controller as the base's game but in its derived type. The notice of the waiting games can be
 * drawn a second time, after a request that did not work.
 */
#include "src/Systems/Activity/Boards/Dialogs/FeatureNoticeDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/UICommonButton.h"

FeatureNoticeDialog::FeatureNoticeDialog(FeatureBoardController& played, Subject subject)
    : GameDialog(played, "game_boards/ui/notice", {}), event_(played)
{
    // Tokens show their icon; the other subjects start with the hero, which stays if showPicture()
    // below gets nothing.
    root().need<Sprite>("picture").setPicture(subject == Tokens ? event_.getIconPath()
                                                                : event_.getPicturePath("hero.png"));
    ActionTools::respirationNode(BoardKit::fitInto(root().need("picture"), 260));
    if (subject == Feature) showPicture(event_.createFeaturePicture());
    if (subject == HigherBet)
        showPicture(event_.getPurchaseDialogIconView(event_.getHighBetOffer()["item_id"].integer()));
    if (subject == Feature) showFeature();
    if (subject == HigherBet) showHigherBet();
    if (subject == Tokens) showTokens();
    if (subject == Boost) showBoost();
}

void FeatureNoticeDialog::showPicture(const std::shared_ptr<Node>& shown)
{
    if (!shown) return;
    Node& picture = root().need("picture");
    // The layout's sprite is only hidden, not removed, since its position still places the new
    // picture.
    picture.setVisible(false);
    root().add(shown).setPosition(picture.position());
}

void FeatureNoticeDialog::showFeature()
{
    // This also runs again from playFeature(), so it reads the offer afresh and empties both
    // holders first; otherwise a second pair of buttons would lie on the first.
    Value offer = event_.getHighBetOffer();
    for (const char* holder : {"main_node", "other_node"}) root().need(holder).removeAllChildren();
    root().need("other_node").setVisible(offer.exists());
    setText("title", "FREE GAMES!");
    double left = event_.getFeatureGames();
    setText("text", left > 0 ? counted("{} free game(s)", left) +
                                   format(" on %.0f rows, at a bet of %s.", event_.getFeatureRows(),
                                          FONTS::format(event_.getFeatureBet(), true).c_str())
                             : "All are played. Collect what they have won!");
    // With an offer PLAY moves to the right at 145 and leaves the left to RAISE BET; without one
    // it stands alone in the middle at 0.
    addButton(
        "main_node", left > 0 ? "PLAY" : "COLLECT", [this] { playFeature(); }, offer ? 145.f : 0);
    if (!offer) return;
    addButton(
        "other_node", "RAISE BET",
        [this] {
            // The bet dialog gets takeClosed() before this one hides, so the order of these two
            // calls matters.
            event_.openDialogByKey("BUY_BET_DIALOG", {}, takeClosed());
            hide();
        },
        -145);
}

void FeatureNoticeDialog::showHigherBet()
{
    Value offer = event_.getHighBetOffer();
    // An offered bet of 5000 over a feature bet of 1000 gives "BET X5!". The lower bound of 1
    // keeps a feature bet of 0 from dividing by zero.
    double bet = offer["bet"].number(), factor = bet / std::max(1.0, event_.getFeatureBet());
    setText("title", format("BET X%.0f!", factor));
    setText("text", format("Play all your free games at a bet of %s!", FONTS::format(bet, true).c_str()));
    addButton("main_node", PurchaseControl::getLocalizationPrice(offer["price"].number()), [this] {
        event_.buyHighBet();
        hide(); // the purchase leads to the feature
    });
}

void FeatureNoticeDialog::showTokens()
{
    setText("title", "YOUR TURN!");
    setText("text", format("You have %s of these. Play %s!", FONTS::format(event_.getToken(), true).c_str(),
                           ActivityLook::of(activityName).title.c_str()));
    addButton("main_node", "PLAY", [this] {
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
        event_.openMainDialog({{"style", 1}}, takeClosed());
        hide();
    });
}

void FeatureNoticeDialog::showBoost()
{
    // Noted as soon as the notice is built, whichever way the player then closes it.
    EActivityRemindManager::getInstance().noteShown(event_.getActId());
    setText("title", "EARN MORE!");
    setText("text", event_.features().boostText);
    // The switch takes the place at -145 that a second button has in the other notices.
    FeatureBetRow::addSwitch(root().need("other_node"), event_).setPosition(-145, 0);
    addButton(
        "main_node", "OK", [this] { hide(); }, 145);
}

// The position x also decides the look: 0 is a lone button with size 1, any other place gives size
// 2, and a negative x makes it the violet second choice without the common spine.
void FeatureNoticeDialog::addButton(const char* holder, const std::string& caption,
                                    std::function<void()> tapped, float x)
{
    UICommonButton::create(root().need(holder), {.label_str = caption,
                                                 .touchFunc = std::move(tapped),
                                                 .btn_size = x == 0 ? 1.0 : 2.0,
                                                 .btn_color = x < 0 ? "violet" : "green",
                                                 .btn_pos = {x, 0},
                                                 .isCommonSpine = x >= 0});
}

/// Without a reply the games may have begun, whose bet can no longer be raised. PLAY leads to them all the
/// same.
void FeatureNoticeDialog::playFeature()
{
    // The second callback may come after the dialog has gone, hence the Handle and its test. If
    // checkResumeFeature() finds nothing to resume, the dialog closes; otherwise showFeature()
    // draws it anew from the current state, and the banner tells the player to try again.
    event_.requestCollectFeature({[] {},
                                  [self = Handle<FeatureNoticeDialog>(*this)] {
                                      if (!self) return;
                                      if (!self->event_.checkResumeFeature()) return self->hide();
                                      self->showFeature();
                                      Banner::show("That did not work. Please try again.");
                                  }});
}

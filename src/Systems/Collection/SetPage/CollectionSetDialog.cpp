/*
 * Runs a set's page within the album's area. The constructor fills in the prize, the scene and the
 * card slots, and notes in unseen_ the new cards, whose scene pieces it hides. show() brings the
 * page in, and onInPlace then reveals those pieces or, during the card guide, leaves that to a
 * later LOAD_DECORATION. Cards that arrive while the page is open pass through takeNewCards into
 * the same list and are revealed the same way.
 */
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/SetPage/CollectionScene.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The page of one set, inside the album: its prize, its scene and its eight cards. Each card that is new to
/// the player sends its pieces into the scene.
class CollectionSetDialog : public CreatorNode {
public:
    explicit CollectionSetDialog(const Value& params)
        : CreatorNode("collection/ui/collection_set"),
          setIdx_(static_cast<int>(params["set_idx"].integer(1))), area_(params["parent"].object<Node>()),
          cards_(root().need("node_card")),
          scene_(root().need("node_decoration.scene").add(std::make_shared<CollectionScene>(setIdx_)))
    {
        onClick("root.node_top.btn_close", [this] { hide(); });
        onClick("root.node_decoration.btn_decoration", [this] {
            PopupController::getInstance().popupDialogDirectly("collection_decoration_popup",
                                                               {{"set_idx", setIdx_}});
        }).setFeedback(Button::Feedback::None);
        showPrize();
        for (int card_idx = 1; card_idx <= CollectionAlbum::getCardCountEachSet(); ++card_idx)
            addCard(card_idx);
        using namespace EVENTNAMES::COLLECTION;
        EventCenter::registerObjectEvent(
            LOAD_DECORATION, [this](const Value&) { revealNewPieces(); }, *this);
        // A friend's gift may come while the page is open, and the block after a lost reply.
        for (const char* event : {ON_GET_NEW_CARD, UNLOCK_SYSTEM})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { takeNewCards(); }, *this);
        // Sets the buttons once now; the events below run it again, since a sent request, a new
        // day or refreshed blocks may change how many requests are left.
        showAsking();
        for (const char* event : {EVENTNAMES::INBOX::SEND_CARD_REQUEST, EVENTNAMES::LOBBY::REFRESH_DAY,
                                  EVENTNAMES::USER::BLOCKS_REFRESHED})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { showAsking(); }, *this);
    }

    void show(double) override
    {
        // The area takes one page at a time. If it is gone or already has a child, this page
        // closes without appearing.
        if (!area_ || !area_->children().empty()) return hide();
        PopupController::getInstance().showActions(*this);
        // The page hands itself to the area as a shared pointer, so a shared_ptr must already own
        // it when show() runs.
        area_->add(std::static_pointer_cast<Node>(shared_from_this()));
        setPosition(area_->fromWorld(Screen::center()));
        showMask(true, kEntrance, 255);
        BackKey::listen(*this, [this] { hide(); });
        Jukebox::playMusic("common_popups_open");
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::OPEN_SET_DIALOG, {{"set_idx", setIdx_}});

        Stage::shared().touches().onChange();
        root().setOpacity(0);
        root().run(fadeIn(kEntrance / 2));
        std::vector<Node*> slots;
        for (const auto& slot : cards_.children()) slots.push_back(slot.get());
        ActionTools::popupSuccessively(slots, 0, 0.02);
        run(sequence(delay(kEntrance), call([this] { onInPlace(); })));
    }

protected:
    double playHide() override
    {
        constexpr double kExit = 0.2;
        // Closing may come during the entrance; the fade-in has to stop or it would work against
        // the fade-out.
        root().stopAll();
        root().run(fadeOut(kExit));
        return kExit;
    }

    void onClose() override
    {
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::CLOSE_SET_DIALOG, {{"set_idx", setIdx_}});
    }

private:
    static constexpr double kEntrance = 0.3;

    // Runs at construction and again when cards arrive, so it sets both the completed mark and the
    // coins each time: exactly one of them is visible.
    void showPrize()
    {
        const CollectionControl& ctl = CollectionControl::getInstance();
        auto& name = root().need<Label>("node_top.label_name");
        name.setText(ctl.getSetName(setIdx_));
        name.shrinkToWidth(400);
        completed_.setVisible(ctl.isSetCompleted(setIdx_));
        coins_.setVisible(!ctl.isSetCompleted(setIdx_));
        auto& amount = coins_.need<Label>("label_coins");
        amount.setText(FONTS::formatByCount4(ctl.getSetCoins(), 15));
        amount.shrinkToWidth(320);

        int owned = ctl.getSetCurProgress(setIdx_), all = ctl.getSetTarProgress(setIdx_);
        root()
            .need<Label>("node_progress.label_progress")
            .setText(std::to_string(owned) + "/" + std::to_string(all));
        // With 3 of 8 cards the bar stands at 37.5.
        root()
            .need<ProgressBar>("node_progress.progress")
            .setPercentage(100.f * static_cast<float>(owned) / static_cast<float>(all));
    }

    Node& slotOf(int card_idx) const { return cards_.need("slot_" + std::to_string(card_idx)); }

    void addCard(int card_idx)
    {
        const CollectionControl& ctl = CollectionControl::getInstance();
        Node& slot = slotOf(card_idx);
        // Order -1 keeps the card beneath the slot's own content, such as the ask button.
        auto& card =
            slot.add(std::make_shared<CollectionCardItem>(CollectionCardItem::Options{.set_idx = setIdx_,
                                                                                      .card_idx = card_idx,
                                                                                      .from = "set",
                                                                                      .show_dump = true,
                                                                                      .enable_btn = true,
                                                                                      .parent = *this}),
                     -1);
        card.setName("card");
        if (auto* ask = slot.find<Button>("btn_ask")) { // golden cards cannot be asked for
            ask->setVisible(!card.isOwned());
            ask->onClick([this, card_idx] { CollectionFriends::popupAskCardDialog({setIdx_, card_idx}); });
        }
        // Past this point come only cards that are owned but still new to the player. Missing
        // cards have no pieces to hide, and the pieces of known cards stay visible.
        if (!card.isOwned() || ctl.getCardState(setIdx_, card_idx, true) == CollectionAlbum::CardState::Owned)
            return;
        unseen_.push_back(card_idx);
        // Hidden through opacity, because sendPieces later brings them back with a fade.
        for (Node* piece : scene_.piecesOf(card_idx)) piece->setOpacity(0);
    }

    /// A grey button still takes taps, to say why.
    void showAsking()
    {
        for (const auto& slot : cards_.children())
            if (auto* ask = slot->find<Button>("btn_ask"))
                ask->setGrey(CollectionControl::getAskCardLeft() <= 0);
    }

    void takeNewCards()
    {
        using enum CollectionAlbum::CardState;
        bool hasCome = false;
        for (int card_idx = 1; card_idx <= CollectionAlbum::getCardCountEachSet(); ++card_idx) {
            auto& card = slotOf(card_idx).need<CollectionCardItem>("card");
            card.updateDumpStr();
            // A card has just come when its item still says it is not owned while the control no
            // longer says Missing. The others only get their number refreshed.
            if (card.isOwned() || CollectionControl::getInstance().getCardState(setIdx_, card_idx) == Missing)
                continue;
            // The old item leaves first, or the slot would hold two nodes named "card". The
            // reference must not be used after this.
            card.removeFromParent();
            // The scene needs the pieces before addCard runs, because addCard hides those it finds
            // there. In the other order they would show at once, ahead of their sparks.
            scene_.addCard(card_idx);
            addCard(card_idx);
            hasCome = true;
        }
        showPrize();
        if (hasCome) OnScreen::await(Layer::Win, *this, [this] { revealNewPieces(); });
    }

    /// The album's tour goes on here, and says when the scene is due.
    void onInPlace()
    {
        // The timer of the entrance can still fire after closing has begun.
        if (isHiding()) return;
        constexpr int kSceneStep = 4;
        const CollectionControl& ctl = CollectionControl::getInstance();
        if (ctl.getGuideActive() && !ctl.isGuideFinished(GuideType::card)) {
            EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_MASK, {{"state", true}});
            EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_NEXT_STEP);
            // Asked again because GUIDE_NEXT_STEP may have moved the guide on or ended it. Before
            // step 4 the pieces stay hidden and remain in unseen_.
            if (ctl.getGuideActive() && ctl.getGuideStep(GuideType::card) < kSceneStep) return;
        }
        revealNewPieces();
    }

    void revealNewPieces()
    {
        double wait = 0;
        // The list is emptied as it is read, so a second call cannot send the same card twice. The
        // inner exchange returns the old wait and raises it: three cards start at 0, 0.25 and 0.5
        // seconds.
        for (int card_idx : std::exchange(unseen_, {}))
            run(sequence(delay(std::exchange(wait, wait + 0.25)),
                         call([this, card_idx] { sendPieces(card_idx); })));
    }

    /// The card flashes, sparks fly from it into the scene, and its pieces appear where they land.
    void sendPieces(int card_idx)
    {
        constexpr double kFlight = 0.5;
        CollectionSpines::createSpine(CollectionSpine::set_shiny, slotOf(card_idx));
        std::vector<Node*> pieces = scene_.piecesOf(card_idx);
        // A card without pieces still flashes, but sends no sparks.
        if (pieces.empty()) return;
        // Both points are in the scene's coordinates, since the sparks are its child: the slot's
        // position is converted, and spotOf already gives such a point.
        Vec2 from = NodeTools::toNodePos(scene_, slotOf(card_idx)), to = scene_.spotOf(card_idx);
        Node& sparks = scene_.add(std::make_shared<Node>(), 999);
        sparks.setPosition(from);
        CollectionSpines::createSpine(CollectionSpine::set_lizi, sparks);
        // The landing runs long after this method has returned, so the pieces are copied. The
        // reference to the sparks holds because their own sequence makes the call, before
        // removeSelf.
        auto land = [&sparks, pieces] {
            CollectionSpines::createSpine(CollectionSpine::decoration_show, sparks);
            CollectionSpines::playPackSound("NewTag_Pop");
            for (Node* piece : pieces) {
                piece->setScale(0.6f);
                piece->run(together(fadeIn(0.2), eased(ease::backOut, scaleTo(0.35, 1))));
            }
        };
        // The landing effect is a child of the sparks, so they stay two more seconds; removing
        // them sooner would cut it off.
        sparks.run(
            sequence(eased(ease::quadOut, jumpTo(kFlight, to, 90, 1)), call(land), delay(2), removeSelf()));
    }

    // Members are initialized in the order of declaration, so setIdx_ must stay ahead of scene_,
    // which is built from it.
    int setIdx_;
    Handle<Node> area_; // of the album
    // The album's tour lifts these out of the page.
    Node &completed_ = root().need("node_top.node_completed"), &coins_ = root().need("node_top.node_coins");
    Node& cards_;
    CollectionScene& scene_;
    std::vector<int> unseen_; // cards whose pieces are still hidden
};

const Popup<CollectionSetDialog> setPagePopup("collection_set_popup", {"collection", "collection_pack"});

} // namespace

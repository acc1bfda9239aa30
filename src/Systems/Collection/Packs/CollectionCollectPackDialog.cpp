/*
 * Plays the opening of a pack, or of cards that come without one, up to the flight into the
 * sidebar. Loading makes a slot for each card, and begin starts a reveal in each. The first reveal
 * to finish makes the screen tappable and hands the countdown line to the guide check. Tap, back
 * key and countdown line share one leaving method, which acts once and either flies the cards off
 * or simply hides the dialog.
 */
#include "engine/skeleton/Skeleton.h"
#include "src/Common/CurrentScene.h"
#include "src/Systems/Collection/Cards/CollectionCardReveal.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Packs/PackDialogBase.h"
#include "src/Systems/CommonUI/CountDownLine.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/Popup.h"

#include <algorithm>

namespace {

/// Reveals one or two cards, or a wild card. After a tap they fly into the sidebar's icon.
class CollectionCollectPackDialog : public PackDialogBase {
public:
    explicit CollectionCollectPackDialog(const Value& params)
        : PackDialogBase("collection_pack/ui/collection_collect_pack", params),
          isDirect_(params["is_direct"].boolean()), skipWild_(params["skip_wild"].boolean()),
          isFly_(!params["not_fly"].boolean()),
          maskClick_(onClick("root.mask_click", [this] { playHideAni(); })), skip_(root().need("node_skip")),
          flyLayer_(root().need("node_fly"))
    {
        isPlayCommonMusicClose = false;
        maskClick_.setFeedback(Button::Feedback::None);
        // Hidden until a reveal has finished. offerToLeave also reads this visibility to tell
        // whether it has already run.
        maskClick_.setVisible(false);
        BackKey::listen(skip_, [this] { playHideAni(); });
        skip_.setVisible(false);
        loadData(params);
        // For a wild card the completed sets in the parameters are not taken over.
        if (shows(RevealState::Wild)) return;
        addCompletedSet(params.at("data.card_set_win"));
        addCompletedSet(params["extra_set_win"]);
    }

protected:
    void begin() override
    {
        if (slots_.empty()) return hideAtOnce();
        showTitle();
        for (Slot& slot : slots_) createCardItem(slot);
        // Direct cards come without a pack, so there is no opening sound.
        if (!isDirect_) CollectionSpines::playPackSound("CardPack_Open");
    }

    void onClose() override
    {
        continueAfterExit([this] {
            tellAlbum(shows(RevealState::New) || shows(RevealState::Wild),
                      skipWild_ && shows(RevealState::Wild));
        });
    }

    // Zero means no exit animation: hideAtOnce asks for it when there is nothing left to animate.
    double playHide() override { return hasExit_ ? CreatorNode::playHide() : 0; }

private:
    struct Slot {
        WonCard won;
        Node& node;
        Skeleton& light;
        // Null until createCardItem sets it; the slot's node holds the card.
        CollectionCardReveal* card = nullptr;
    };

    void loadData(const Value& params)
    {
        std::vector<WonCard> cards;
        for (const Value& entry : params["card_list"].list()) cards.push_back(WonCard::ofEntry(entry));
        // The single reward counts only when there is no card list. It takes the dialog's direct
        // flag, while listed entries keep their own.
        if (auto won = WonCard::ofReward(params["data"]); won && cards.empty()) {
            won->is_direct = isDirect_;
            cards.push_back(*won);
        }
        if (cards.size() == 2 && cards[0].card == cards[1].card && cards[0].hasPoints() &&
            !cards[1].hasPoints())
            std::swap(cards[0], cards[1]); // the new copy comes before its duplicate

        for (const WonCard& won : cards) {
            // The layout's nodes are numbered from 1, so the first card, with no slot stored yet,
            // takes node_card_1.
            Node& node = root().need("node_prize.node_card_" + std::to_string(slots_.size() + 1));
            Skeleton& light = node.need<Skeleton>("spine_light");
            // Two cards stand side by side and are made smaller; a single one keeps the layout's
            // place and size.
            if (cards.size() == 2) {
                node.setPosition(slots_.empty() ? -120 : 120, 0);
                node.setScale(0.78f);
                light.setScale(0.9f);
            }
            node.setVisible(true);
            slots_.push_back({won, node, light});
        }
    }

    bool shows(RevealState state) const
    {
        return std::ranges::any_of(slots_, [state](const Slot& slot) { return slot.won.state() == state; });
    }

    // --- The reveal ---

    void createCardItem(Slot& slot)
    {
        slot.card = &slot.node.add(std::make_shared<CollectionCardReveal>(slot.won));
        // The slot may be held by reference, since no slot is added after the constructor.
        auto reveal = [this, &slot] { playAction(slot); };
        // A wild card skips pack and entrance: its node grows into view, and the reveal follows.
        if (slot.won.state() == RevealState::Wild) return ActionTools::scaleShow(slot.node, 0, 0.3, reveal);
        if (slot.won.is_direct) {
            slot.light.play("animation3", true);
        } else {
            addPack(*slot.card, slot.won.isPackGolden);
            tearPack(*slot.card);
        }
        Node& item = *slot.card->cardItem();
        item.setScale(0.95f * CollectionCardReveal::kCardScale);
        // The card stays hidden behind its pack until the entrance shows it.
        item.setVisible(false);
        item.run(entrance(slot, call(reveal)));
    }

    static Action entrance(const Slot& slot, Action reveal)
    {
        // The share is relative to the card's normal scale: 1.1 means a tenth larger.
        auto swell = [](int frames, float share) {
            return scaleTo(frames / 60.0, share * CollectionCardReveal::kCardScale);
        };
        // The card appears after 30 frames and waits 50 more, so the swelling starts after 80
        // frames, about 1.33 s.
        Action unwrap = sequence(delay(30 / 60.0), ::show(), delay(50 / 60.0));
        // An overflowing card ends its entrance with the reveal while still enlarged; the others
        // settle back to their normal size after it.
        if (slot.won.state() == RevealState::Overflow) return sequence(unwrap, swell(20, 1.1f), reveal);
        if (!slot.won.is_direct)
            return sequence(unwrap, swell(15, 1.07f), reveal, swell(15, 0.95f), swell(15, 1));
        return sequence(::show(), eased(ease::in(2), swell(15, 1.2f)), reveal,
                        eased(ease::out(2), swell(15, 0.95f)), swell(10, 1));
    }

    void playAction(Slot& slot)
    {
        double seconds = slot.card->playAction();
        if (isLeaving_) return; // the other card was revealed earlier, and tapped
        // The light comes up halfway through the reveal, but not for a wild card.
        if (!shows(RevealState::Wild)) ActionTools::graduallyShow(slot.light, seconds / 2, 0.5);
        after(seconds, [this] { offerToLeave(); });
    }

    void offerToLeave()
    {
        // With two cards this is reached twice. The visible mask shows that the first call has
        // done the work, so no second countdown line is made.
        if (maskClick_.isVisible()) return;
        maskClick_.setVisible(true);
        checkGuide(std::ranges::any_of(slots_, &WonCard::hasPoints, &Slot::won), shows(RevealState::Wild),
                   [this] { createCountdownLine(); });
    }

    void createCountdownLine()
    {
        CountDownLine::Options line{
            .text = "Tap to continue", .fontSize = 32, .size = {222, 2}, .runTime = 10};
        line.touchFunc = [this] { playHideAni(); };
        skip_.add(std::make_shared<CountDownLine>(line), 99);
        ActionTools::graduallyShow(skip_, 0, 0.5);
    }

    // --- Leaving ---

    void playHideAni()
    {
        // A tap, the back key and the countdown line can all arrive here; only the first gets
        // through.
        if (std::exchange(isLeaving_, true) || isHiding()) return;
        maskClick_.setTouchable(false);
        skip_.setVisible(false);
        title_.run(fadeOut(15 / 60.0));
        if (isFly_) return playFlyAni();
        // When the cards fly, each light fades at its own card's start instead.
        for (Slot& slot : slots_) fadeLight(slot.light, 15 / 60.0);
        hide();
    }

    static void fadeLight(Node& light, double seconds)
    {
        // The light may still be waiting to appear or fading in, which would work against the
        // fade-out.
        light.stopAll();
        light.run(fadeOut(seconds));
    }

    void playFlyAni()
    {
        auto target = CollectionFlights::createFlySidebar(flyLayer_, -1);
        // Without a target the dialog goes at once, with neither flight nor exit animation.
        if (!target) return hideAtOnce();
        hideMask(15 / 60.0);
        int count = static_cast<int>(slots_.size());
        for (int place = 0; place < count; ++place) { // the card nearer to the sidebar goes first
            // In a theme the last slot leads; elsewhere the first does.
            Slot& slot = slots_[CurrentScene::inTheme() ? count - 1 - place : place];
            // The depth falls from 109, so the card that leaves first lies on top.
            slot.node.changeParent(flyLayer_, true, 109 - place);
            slot.card->fadeLooseStamp();
            slot.node.run(sequence(delay(0.08 * place), flight(slot, *target)));
        }
        // The last card starts 0.08 s after the one before it and needs 45/80 s, so 73/80 s leaves
        // time for the landing. With two cards the sidebar is reset after 0.08 + 0.9125 = 0.9925
        // s, and the dialog closes 2/80 s later.
        run(sequence(delay(0.08 * (count - 1) + 73 / 80.0), call(CollectionFlights::resetFlySidebar),
                     delay(2 / 80.0), call([this] { hideAtOnce(); })));
    }

    Action flight(Slot& slot, const CollectionFlights::FlyTarget& target)
    {
        auto start = [&light = slot.light] {
            fadeLight(light, 15 / 80.0);
            CollectionSpines::playPackSound("ICON_Get");
        };
        // Position and scale are copied, because the target is a local of playFlyAni and is gone
        // when the card lands.
        auto land = [this, position = target.position, scale = target.icon.scale().x] {
            CollectionFlights::playLanding(flyLayer_, position, scale);
        };
        // Read after the change of parent, so the steps below build on the scale the node has in
        // the fly layer.
        float scale = slot.node.scale().x;
        // The swelling of 8/80 s and the shrinking of 22/80 s together last as long as the move,
        // 30/80 s.
        return sequence(
            call(start),
            together(moveTo(30 / 80.0, target.position),
                     sequence(scaleTo(8 / 80.0, 1.05f * scale), scaleTo(22 / 80.0, 0.2f * scale))),
            call(land), fadeOut(15 / 80.0));
    }

    void hideAtOnce()
    {
        // Must be set before hide, as playHide reads it to choose the length of the exit.
        hasExit_ = false;
        hide();
    }

    const bool isDirect_, skipWild_, isFly_;
    Button& maskClick_;
    Node &skip_, &flyLayer_;
    // Filled in the constructor only. Reveals and flights keep references to the slots, which a
    // later insertion could leave dangling.
    std::vector<Slot> slots_;
    bool isLeaving_ = false, hasExit_ = true;
};

const Popup<CollectionCollectPackDialog> collectPackPopup("collection_collect_pack_popup",
                                                          {"collection_pack"});

} // namespace

/*
 * Presents a gift's card or wild cards with its coins, then has the base class pay them. Normally
 * the box flies in, opens, and a clip brings out the contents; with "skip" the final state is set
 * up at once. Both ways meet in presentPrize, which starts the card's reveal and adds the collect
 * button once checkGuide calls back. After the coins land, onCollected tells the album which set
 * to update and hides the dialog.
 */
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Collection/Cards/CollectionCardReveal.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Prizes/CollectionPrizeDialog.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr const char* kHeroLevels = "50015"; // the event "hero_levelup"

/// Opens a gift that the points of duplicates have earned: a card or wild cards, and coins.
class CollectionCollectGiftDialog : public CollectionPrizeDialog {
public:
    explicit CollectionCollectGiftDialog(const Value& params)
        : CollectionPrizeDialog("collection/ui/collection_collect_gift", params),
          won_(WonCard::ofReward(params["data"])), isSkipped_(!!params["skip"]),
          isLowArc_(params["from"] == kHeroLevels)
    {
        setName("collection_collect_gift");
        addCompletedSet(params.at("data.card_set_win"));
        if (params.at("data.new_card"))
            won_->wild_count = 0; // there is room for one, and the card comes first
        if (Value start = params["gift_node_pos"])
            giftStart_ = {static_cast<float>(start["x"].number()), static_cast<float>(start["y"].number())};
        if (params["tip_desc"]) root().need<Label>("label_tip").setText(params["tip_desc"].text());
        // A gift of coins alone leaves card_ null, and the later steps go by that: which clip
        // plays, whether the card has a light, and whether there is a reveal to start.
        if (won_)
            card_ = &contents_.need("node_card")
                         .add(std::make_shared<CollectionCardReveal>(*won_, "collect_gift"), 2);
        contents_.need("node_coins")
            .add(std::make_shared<RewardCell>(
                Reward{RewardKind::Coins, coinsOr(params["data"]["win"].number())},
                RewardCell::Style{.size = 270}));
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, root());
    }

protected:
    void playShow() override
    {
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::OPEN_GIFT_DIALOG);
        if (isSkipped_) return showAtOnce();
        need("mask").stopAll(); // the album stays bright while the box leaves it
        after(1 / 60.0, [this] { flyBox(); });
        after(0.3, [] { Jukebox::playMusic("DupGift_Open", {.resPath = "collection/sounds/"}); });
        // The title comes at 0.85 seconds, just before the box lands at about 0.92 (1/60 + 0.5 +
        // 0.4).
        after(51 / 60.0, [this] {
            darken(0.5);
            showTitle(1);
            CollectionSpines::playPackSound("Title_Appear");
        });
    }

    void onCollected() override
    {
        // Only a real card names a set for the album to update. Wild cards and coins alone just
        // close the dialog.
        if (won_ && won_->state() != RevealState::Wild)
            EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_FROM_GIFT,
                                   {{"set_idx", won_->card.set_idx}});
        hide();
    }

    void onClose() override { continueAfterExit(); }

private:
    static constexpr double kBeforeReveal = 0.5;

    void showTitle(double speed)
    {
        auto& title = root().need<Skeleton>("spine_title");
        title.setVisible(true);
        title.setTimeScale(speed);
        title.play("animation", false);
    }

    void flyBox()
    {
        constexpr double kWay = 0.4;
        Vec2 end = root().need("target_node").position(),
             start = giftStart_ ? root().fromWorld(*giftStart_) : end;
        // The point that bends the flight. From (-200, -300) to (0, 0), the first form gives
        // (-100, 600), halfway across at minus twice the start's height; the second gives (0,
        // -300), level with the start and in line with the end.
        Vec2 bend = isLowArc_ ? Vec2{(start.x + end.x) / 2, -2 * start.y} : Vec2{end.x, start.y};
        box_.setPosition(start);
        box_.setVisible(true);
        box_.play("ani_tiaoyue", false);
        box_.run(sequence(delay(0.5), together(bezierTo(kWay, start, bend, end), scaleTo(kWay, 1.25f)),
                          call([this] { openBox(); })));
    }

    void openBox()
    {
        box_.play("ani_dakai", false);
        box_.queue("ani_dakai_idle", true);
        after(50 / 60.0, [this] {
            const char* clip = card_ ? "reward_pop" : "reward_pop2";
            auto& clips = *contents_.component<Animation>();
            // Set before the clip plays, so that the handler is there when the clip calls it.
            clips.setHandler(clip, [this] {
                box_.run(fadeOut(0.5));
                for (Node* part : lightsAndTip()) ActionTools::graduallyShow(*part, 20 / 60.0, 0.5);
                presentPrize(20 / 60.0);
            });
            contents_.setVisible(true);
            clips.play(clip);
        });
    }

    void showAtOnce()
    {
        // The base version is named outright: a plain playShow() would come back to this class's
        // override, which leads here again without end.
        CreatorNode::playShow();
        darken(0.1);
        showTitle(10);
        contents_.setVisible(true);
        // No clip plays on this path, so coins without a card are put in the middle by hand.
        if (!card_) contents_.need("node_coins").setPosition(0, 0);
        for (Node* part : lightsAndTip()) part->setVisible(true);
        presentPrize(0);
    }

    std::vector<Node*> lightsAndTip() const
    {
        std::vector<Node*> parts{&root().need("label_tip"), &contents_.need("node_coins.spine_light")};
        if (card_) parts.push_back(&contents_.need("node_card.spine_light"));
        return parts;
    }

    void presentPrize(double beforeButton)
    {
        // The reveal has its own timer and does not wait for the guide, while the button's delay
        // starts only when checkGuide calls back.
        if (card_) after(kBeforeReveal, [this] { card_->playAction(); });
        checkGuide(won_ && won_->hasPoints(), false,
                   [=, this] { after(beforeButton, [this] { addCollectButton(); }); });
    }

    Node& contents_ = root().need("node_prize");
    Skeleton& box_ = root().need<Skeleton>("spine_gift");
    CollectionCardReveal* card_ = nullptr;
    std::optional<WonCard> won_;
    std::optional<Vec2> giftStart_; // in the world
    bool isSkipped_, isLowArc_;
};

const Popup<CollectionCollectGiftDialog> collectGiftPopup("collection_collect_gift_popup",
                                                          {"collection", "collection_pack"});

} // namespace

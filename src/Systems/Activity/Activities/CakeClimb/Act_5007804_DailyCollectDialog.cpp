/*
 * Leads the player through the settlement in three pages: where the rewards come from, the rewards
 * to collect, and the growth of the cake. One button drives it, and page_ decides what a tap does.
 * The first tap only turns the page, the second sends the collect request, and the third closes.
 * The last page is reached only after an accepted answer and the rewards' flight; a refusal hides
 * the dialog. The pages read from a copy of the mail taken at the start.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/LongCoinReward.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr const char* kDailyPictures = "activities/act_5007804_daily/nopack/";

/// The settlement of past days: where its rewards come from, all of them to collect, and how the player's
/// cake has grown.
class Act_5007804_DailyCollectDialog : public CreatorNode {
public:
    Act_5007804_DailyCollectDialog()
        : CreatorNode("activities/act_5007804_daily/ui/Act_5007804_DailyCollectDialog"),
          mail_(Act_5007804_ActivityController::getDailyCollectData().deepCopy()),
          button_(UICommonButton::create(root().need("main_node"), {"NEXT", [this] { goOn(); }, 2}))
    {
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of("act_5007804"), {636, 876},
                                   {0, 100}, 420);
        fillSources();
        fillPrizes();
        turnTo(1);
    }

protected:
    // Back is blocked while the request is under way, so the dialog stays to receive its answer.
    bool closesOnBack() const override { return !isWaiting_; }

private:
    // Pages count from 1, hence the page - 1 for the captions. The button is enabled here because
    // goOn has disabled it before the turn to page 3.
    void turnTo(int page)
    {
        constexpr const char* kTitles[] = {"YOUR DAY", "REWARDS", "YOUR CAKE"};
        constexpr const char* kButtons[] = {"NEXT", "COLLECT", "GREAT!"};
        page_ = page;
        for (int i = 1; i <= 3; ++i) root().need("page_" + std::to_string(i)).setVisible(i == page);
        root().need<Label>("title").setText(kTitles[page - 1]);
        button_.setCaption(kButtons[page - 1]);
        button_.setEnabled(true);
        // The first two pages are filled once in the constructor. The third is filled on arrival,
        // so that its animations start when it can be seen.
        if (page == 3) showGrowth();
    }

    void goOn()
    {
        if (page_ == 1) return turnTo(2);
        if (page_ == 3) return hide();
        // Stays disabled through the request and the flight, so the mail is not requested twice;
        // turnTo(3) enables it again.
        button_.setEnabled(false);
        isWaiting_ = true;
        auto answered = [self = Handle<Act_5007804_DailyCollectDialog>(*this)](const Prize& prize) {
            if (self) self->payOut(prize);
        };
        Act_5007804_ActivityController::getInstance().requestDailyCollect(
            {answered, [answered] { answered({}); }});
    }

    /// A refused mail stays in the inbox, unless it was paid already.
    void payOut(const Prize& prize)
    {
        // Cleared before the outcome is looked at, so Back works again on either way, even while
        // the rewards are flying.
        isWaiting_ = false;
        if (prize.isRefused()) return hide();
        prize.flyFrom(root().need("page_2.rewards"), [self = Handle<Act_5007804_DailyCollectDialog>(*this)] {
            if (self) self->turnTo(3);
        });
    }

    // Falls back to the present cake level when the mail has no such field. The result is kept
    // within 0 to 7, as it becomes part of a picture's name: a 9 would show cake_7.png.
    int cakeLevel(const char* field) const
    {
        return static_cast<int>(std::clamp<int64_t>(mail_[field].integer(standing_), 0, 7));
    }

    static std::string cakePicture(int level) { return format("%scake_%d.png", kDailyPictures, level); }

    /// The parts that have rewards, below the day's cake if there is room for it.
    void fillSources()
    {
        constexpr float kPartHeight = 220, kHeight = 620;
        std::vector<Node*> parts;
        for (const char* source : {"bubble_prize", "stage_prize", "rank_prize"}) {
            Node& part = root().need(std::string("page_1.") + source);
            part.setVisible(!mail_[source].empty());
            if (part.isVisible()) parts.push_back(&part);
            // Hidden parts are filled as well, with an empty list; only the visible ones take up
            // room in the layout below.
            CommonRewardLayout::fill(part.need("rewards"),
                                     Act_5007804_ActivityConfig::normalizeActFlatPrize(mail_[source]),
                                     {.cell = {.size = 130}, .spacing = 0, .perLine = 6, .maxWidth = 560});
        }
        auto count = static_cast<float>(parts.size());
        // Each part takes 220 of the 620, and the cake gets the rest. One part leaves it 400, two
        // leave 180, and three leave nothing, so no cake is added.
        float cakeHeight = std::max(0.f, kHeight - kPartHeight * count);
        if (cakeHeight > 0) {
            Node& cake =
                root().need("page_1").add(std::make_shared<Sprite>(cakePicture(cakeLevel("level_from"))));
            BoardKit::fitInto(cake, cakeHeight - 10).setPosition(0, kPartHeight * count / 2);
        }
        // Centres the whole stack on 0, with the cake on top. For one part the cake is 400 high
        // with its middle at 110, and the part lies at -200. For two, the cake is at 220 and the
        // parts at 20 and -200. For three, the parts are at 220, 0 and -220.
        float y = (kPartHeight * (count - 1) - cakeHeight) / 2;
        for (Node* part : parts) part->setPosition(0, std::exchange(y, y - kPartHeight));
        // A mail without a place keeps the caption from the layout. The floor is capped at 5, even
        // if the stage goes beyond it.
        if (int64_t place = mail_["placing"].integer(); place > 0)
            root()
                .need<Label>("page_1.stage_prize.caption")
                .setText("YOUR CLIMB: FLOOR " +
                         std::to_string(std::min<int64_t>(mail_["stage"].integer(), 5)) + ", PLACE " +
                         std::to_string(place));
    }

    /// Coins have a row of their own, as they may be long.
    void fillPrizes()
    {
        Node& holder = root().need("page_2.rewards");
        Rewards prizes = Act_5007804_ActivityConfig::normalizeActFlatPrize(mail_["prize"]);
        // The sum has to be taken before the coins are erased from the list in the next step.
        double coins = prizes.amountOf(RewardKind::Coins);
        std::erase_if(prizes, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
        Node& rest = holder.add(std::make_shared<Node>());
        CommonRewardLayout::fill(
            rest, prizes,
            {.cell = {.size = 160}, .spacing = 0, .perLine = 3, .maxWidth = 540, .maxScale = 1.5});
        // Without coins the other rewards keep the middle of the page. With both, the coins go up
        // to 130 and the rest down to -80; coins alone stay at 0.
        if (coins <= 0) return;
        auto& row = holder.add(std::make_shared<LongCoinReward>(LongCoinReward::Options{
            .coins = coins, .maxLabelHeight = 80, .maxWidth = 540, .hidePlus = prizes.empty()}));
        row.setName("coins");
        row.setPosition(0, prizes.empty() ? 0 : 130);
        rest.setPosition(0, -80);
    }

    void showGrowth()
    {
        int before = cakeLevel("level_from"), after = cakeLevel("level_to");
        auto& cake = root().need<Sprite>("page_3.cake");
        auto& seal = root().need<Sprite>("page_3.seal");
        cake.setPicture(cakePicture(after));
        ActionTools::scaleShow(cake);
        seal.setVisible(after > before);
        if (after > before) {
            // There are seals for up to four levels of growth, so a rise from 2 to 7 shows seal_4.
            // Without growth the seal stays hidden.
            seal.setPicture(kDailyPictures + ("seal_" + std::to_string(std::min(after - before, 4))) +
                            ".png");
            ActionTools::scaleShow(seal, 0.4);
        }
        root().need("page_3.glow").run(forever(rotateBy(12, 360)));
        root()
            .need<Label>("page_3.caption")
            .setText(after == 7 ? "You have joined the ranking!"
                     : after > before
                         ? "Your cake has reached level " + std::to_string(after) + "!"
                         : "Cake level " + std::to_string(after) + ". Climb on for more candles!");
    }

    // A deep copy, so all three pages show the same settlement whatever happens to the
    // controller's data in the meantime.
    const Value mail_;
    // The level that cakeLevel uses where the mail names none.
    const int standing_ = Act_5007804_ActivityController::getInstance().getCakeLevel();
    UICommonButton& button_;
    int page_ = 1;
    bool isWaiting_ = false;
};

const Popup<Act_5007804_DailyCollectDialog>
    cakeSettlement(Act_5007804_ActivityConfig::popupNameEnum::DAILY_COLLECT_DIALOG,
                   {"act_5007804_daily", "game_boards", "activity_common"});

} // namespace

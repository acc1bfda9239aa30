/*
 * Shows the result of opening many packs in one dialog. The constructor turns the parameters into
 * a list of cards and lays out the grid; begin then tears at most two packs, one of each kind, and
 * brings in the grid. The rows are turned over by events that carry a row number, while the grid
 * scrolls along. The collect button follows, and closing plays a flight to the sidebar if there is
 * a target, and tells the album whether new cards were won.
 */
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/widgets/ScrollView.h"
#include "src/Event/EventCenter.h"
#include "src/Ports/Packages.h"
#include "src/Systems/Collection/Cards/CollectionCardReveal.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Packs/CollectionPackItem.h"
#include "src/Systems/Collection/Packs/PackDialogBase.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/LabelMaker.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>

namespace {

/// Opens several packs at once: one pack of each kind, then a grid of all cards.
class CollectionCollectMultiackDialog : public PackDialogBase {
public:
    explicit CollectionCollectMultiackDialog(const Value& params)
        : PackDialogBase("collection_pack/ui/collection_collect_multi_pack", params),
          isAdsDouble_(!params.at("data.double_reward").empty() && params.at("data.double_reward").isTable()),
          grid_(root().need<ScrollView>("node_prize")), collectHolder_(root().need("btn_collect"))
    {
        // The shield keeps taps off until offerCollect hides it.
        root().need("mask_click").add(PopupAnimation::touchShield());
        // The grid is laid out from the loaded cards, so loading must come first.
        loadData(params);
        initPrize();
    }

protected:
    void begin() override
    {
        if (cardList_.empty()) return hide();
        showTitle();
        createPacks();
        CollectionSpines::playPackSound("CardPack_Open");
        // The grid waits for the packs: 70 frames at 60 a second, about 1.17 s, or 2 s when the
        // reward is doubled.
        grid_.run(sequence(delay((isAdsDouble_ ? 120 : 70) / 60.0), ::show(),
                           together(eased(ease::exponentialOut, moveTo(0.5, {0, -36})), fadeIn(0.25)),
                           call([this] { popRows(); })));
    }

    void onClose() override
    {
        if (cardList_.empty()) return;
        grid_.setEnabled(false);
        // Row -1 addresses all rows, as it does for a short grid in popRows.
        pushPop(-1); // the last row may still lie face down
        continueAfterExit();
        // A card counts as new only if it neither overflowed nor brought extra points.
        tellAlbum(std::ranges::any_of(
            cardList_, [](const WonCard& won) { return !won.is_overflow && won.extra_points <= 0; }));
    }

    double playHide() override
    {
        constexpr double kPause = 10 / 60.0, kLength = 1.2;
        // Without cards or a place to fly to, the usual exit plays.
        auto target = cardList_.empty() ? std::nullopt : CollectionFlights::createFlySidebar(*this, -1);
        if (!target) return CreatorNode::playHide();
        for (Node* node : {&title_, &collectHolder_}) {
            // The button may still be fading in, which would work against the fade-out.
            node->stopAll();
            node->run(fadeOut(kPause));
        }
        PopupAnimation::popExitEase(root(), {.delay = kPause, .diff_pos = target->position});
        // The icon may be gone by the time of landing, so it is held by a handle and checked.
        auto land = [icon = Handle<Node>(target->icon)] {
            if (icon) CollectionFlights::playReceive(*icon);
        };
        run(sequence(delay(kPause + 0.4), call(land)));
        // The sidebar is put back just when the returned length has passed.
        run(sequence(delay(kLength), call(CollectionFlights::resetFlySidebar)));
        return kLength;
    }

private:
    static constexpr int kColumns = 3, kScrollingRows = 3;
    static constexpr float kRowPitch = 266; // three rows fit the view

    void loadData(const Value& params)
    {
        for (const Value& result : params.at("data.card_list_res").list()) {
            // A result that yields no card still gets an empty entry.
            cardList_.push_back(WonCard::ofReward(result).value_or(WonCard{}));
            addCompletedSet(result["card_set_win"]);
        }
        // The ready-made entries are a substitute, not an addition: they are read only when the
        // results gave nothing.
        if (!cardList_.empty()) return;
        // Ready-made entries, too many for the dialog of single packs.
        for (const Value& entry : params["card_list"].list()) cardList_.push_back(WonCard::ofEntry(entry));
        addCompletedSet(params.at("data.card_set_win"));
        addCompletedSet(params["extra_set_win"]);
    }

    int cardCount() const { return static_cast<int>(cardList_.size()); }
    // Rounds up: 7 cards in 3 columns give (7 + 2) / 3 = 3 rows.
    int maxRow() const { return (cardCount() + kColumns - 1) / kColumns; }

    // --- The packs ---

    void createPacks()
    {
        int golden = static_cast<int>(
                std::ranges::count_if(cardList_, [](const WonCard&won) { return won.isPackGolden; })),
            normal = cardCount() - golden;
        Node& stage = root().need("node_pack");
        // When all packs are of one kind, a single one stands in the middle at full size and bears
        // the whole count.
        if (normal == 0 || golden == 0) return createPack(stage, 0, cardCount(), golden > 0);
        for (int place : {0, 1}) {
            Node& holder = stage.add(std::make_shared<Node>(), -place); // the "x2" jumps in front of both
            holder.setName(place == 0 ? "normal" : "golden");
            holder.setPosition(place == 0 ? -120 : 120, 0);
            holder.setScale(0.78f);
            createPack(holder, place, place == 0 ? normal : golden, place == 1);
        }
    }

    /// The pack shows the first card of its kind.
    void createPack(Node& holder, int place, int count, bool isGolden)
    {
        auto label = LabelMaker::create("collection_pack/fonts/collection_fnt04.fnt", timesText(count));
        label->setName("count");
        label->setPosition(0, -240);
        // The count hangs in a slot of the front skeleton. It is left out for a single pack.
        if (Skeleton* front = addPack(holder, isGolden); front && count > 1)
            front->attachToSlot("chacao1", label);
        // The search cannot fail: begin has ruled out an empty list, and a pack is created only
        // for a kind that occurs in it.
        auto first = std::ranges::find(cardList_, isGolden, &WonCard::isPackGolden);
        // Of two packs only the normal one, at place 0, plays the doubling; the golden one tears
        // at once.
        if (place == 0 && playAdsDouble(holder, label, count, *first)) return;
        tearPack(holder);
        showCard(holder, *first, 15 / 30.0);
    }

    static std::string timesText(int count) { return "x" + std::to_string(count); }

    static void showCard(Node& holder, const WonCard& won, double delay_)
    {
        Node& card = holder.add(std::make_shared<CollectionCardReveal>(won), 2);
        card.setScale(0.95f);
        card.setVisible(false);
        card.run(sequence(delay(delay_), ::show(), delay(40 / 60.0), fadeOut(10 / 60.0), removeSelf()));
    }

    /// The pack shows half its count until the booster's "x2" has jumped onto it. False when there is nothing
    /// to play.
    bool playAdsDouble(Node& holder, const std::shared_ptr<Label>& label, int count, const WonCard& first)
    {
        const std::string folder = "advantisement/double_ad_rewards/",
                          picture = folder + "nopack/icon_x2.png";
        if (!isAdsDouble_ || !Ports::Packages::isHere({"system", "double_ad_rewards"}) ||
            !Files::exists(picture))
            return false;
        // Rounded up: for 9 packs the label says x5 until the badge lands, then x9.
        label->setText(timesText((count + 1) / 2));
        Node& badge = holder.add(std::make_shared<Node>(), 999);
        badge.setName("ads_double_icon");
        badge.setPosition(125, 180);
        badge.add(std::make_shared<Sprite>(picture));
        badge.setOpacity(0);
        auto jump = [&holder, &badge, spines = folder + "spines/booster/"] {
            holdPack(holder);
            SpineTools::addSpineAnimation(badge, {.file = spines + "biaoqian", .animateName = "animation2"});
            SpineTools::addSpineAnimation(holder, {.file = spines + "zhuanpan", .zOrder = 100});
        };
        auto tear = [&holder, &first] { // which the dialog keeps
            tearPack(holder, true);
            showCard(holder, first, 0);
        };
        // The badge is only hidden after its jump, because the remaining steps are still its own
        // actions; it is removed at the very end. The tear comes after 41/30 s, about 1.37 s,
        // within the 2 s that the grid waits for a doubled reward.
        badge.run(sequence(fadeIn(15 / 30.0), delay(1 / 30.0), call(jump), jumpTo(15 / 30.0, {}, 100, 1),
                           ::hide(), call([label, count] { label->setText(timesText(count)); }),
                           delay(10 / 30.0), call(tear), removeSelf()));
        return true;
    }

    // --- The grid ---

    void initPrize()
    {
        constexpr float kColumnPitch = 220, kSpacer = 34;
        float rows = static_cast<float>(maxRow());
        // One or two rows do not scroll; the view shrinks to 350 for each instead.
        if (maxRow() < kScrollingRows) grid_.setSize({grid_.width(), 350 * rows});
        grid_.setEnabled(maxRow() >= kScrollingRows);
        // The content is never lower than the view. Five rows need 5 * 266 + 34 = 1364.
        float height = std::max(grid_.height(), rows * kRowPitch + kSpacer);
        grid_.setContentSize({grid_.width(), height});
        for (int i = 0; i < cardCount(); ++i) {
            int row = i / kColumns, inRow = std::min(kColumns, cardCount() - row * kColumns);
            Node& item =
                grid_.content().add(std::make_shared<CollectionPackItem>(i + 1, cardList_[i], row + 1));
            // Each row is centred on its own: three cards stand at -220, 0 and 220 from the
            // middle, two at -110 and 110, and one at 0. The first row is the topmost, and the
            // rows lie evenly around half the height.
            item.setPosition(grid_.width() / 2 +
                                 kColumnPitch * static_cast<float>(2 * (i % kColumns) + 1 - inRow) / 2,
                             height / 2 + kRowPitch * ((rows - 1) / 2 - static_cast<float>(row)));
        }
        grid_.jumpTo(0);
    }

    static void pushPop(int row) { EventCenter::pushEvent(EVENTNAMES::COLLECTION::PLAY_POP, {{"row", row}}); }

    /// One row a second; faster when there are so many cards that the player would wait for minutes.
    void popRows()
    {
        constexpr double kLongest = 15;
        // Up to 15 rows take a second each; 30 rows take half a second each. The scrolling time is
        // the range counted in rows, times the row time, so the grid moves on by one row while one
        // row is turned.
        double rowTime = std::min(1.0, kLongest / maxRow()), scrolling = grid_.range() / kRowPitch * rowTime;
        // Set up before the early return, because a short grid needs the button too; with nothing
        // to scroll, it comes after one second.
        after(1 + scrolling, [this] { offerCollect(); });
        if (maxRow() < kScrollingRows) return pushPop(-1);
        // Rows are numbered from 1, as they were given to the items, and the first is turned at
        // once.
        for (int row = 1; row <= maxRow(); ++row) after((row - 1) * rowTime, [row] { pushPop(row); });
        ActionTools::graduallyShow(root().need("sprt_shade"), 0, 0.5);
        after(1, [this, scrolling] { grid_.scrollToPercent(100, scrolling, ease::linear); });
    }

    void offerCollect()
    {
        root().need("mask_click").setVisible(false);
        auto collect = [this] { hide(); };
        // The button and the back key share one handler, so both close the dialog in the same way.
        BackKey::listen(
            UICommonButton::create(
                collectHolder_,
                {.label_str = "COLLECT", .touchFunc = collect, .is_pop = true, .ProgressBarRunTime = 20}),
            collect);
        ActionTools::graduallyShow(collectHolder_, 0, 0.5);
    }

    const bool isAdsDouble_;
    ScrollView& grid_;
    Node& collectHolder_;
    // Filled by loadData alone. The delayed actions of the packs hold references into it, so it
    // must not grow or shrink after begin.
    std::vector<WonCard> cardList_;
};

const Popup<CollectionCollectMultiackDialog> collectMultiPackPopup("collection_collect_multi_pack_popup",
                                                                   {"collection_pack"});

} // namespace

/*
 * Shows a completed set's name, icon and coins with a collect button, and plays the entrance from
 * clips and timers. When the coins have landed, the dialog just hides if the album was open.
 * Otherwise it fades out the parts that stay behind, flies the rest to the sidebar's icon, and
 * then resets the sidebar and closes.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Prizes/CollectionPrizeDialog.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"

namespace {

/// Celebrates a completed set and pays its coins. Outside the album, the set then flies into the sidebar.
class CollectionCollectSetDialog : public CollectionPrizeDialog {
public:
    explicit CollectionCollectSetDialog(const Value& params)
        : CollectionPrizeDialog("collection_pack/ui/collection_collect_set", params)
    {
        int setIdx = static_cast<int>(params["set_idx"].integer(1));
        auto& title = root().need<Label>("item4.label_name");
        title.setText(ctl_.getSetName(setIdx));
        title.shrinkToWidth(280);
        auto& icon = root().need<Sprite>("item3.sprt_icon");
        // When the icon cannot be applied now, a download listener is left to fill it in.
        if (!ctl_.applySetIconTexture(icon, setIdx, 1)) ctl_.registerIconDownloadListener(icon, setIdx, 1);
        showCoins(root().need("item2"), coinsOr(ctl_.getSetCoins()));
        addCollectButton();
    }

protected:
    void playShow() override
    {
        darken(0.2);
        auto& clips = *root().component<Animation>();
        clips.setHandler("show", [this] { root().need("spine_kuang").setVisible(true); });
        clips.playCurrent();
        after(8 / 30.0, [this] {
            for (const char* name : {"spine_caidai", "spine_completed"}) {
                auto& spine = root().need<Skeleton>(name);
                spine.setVisible(true);
                spine.play("animation", false);
                spine.queue("animation2", true);
            }
        });
        CollectionSpines::playPackSound("Set_Prizes");
        CollectionSpines::playPackSound("Title_Appear");
    }

    void onCollected() override { isFly_ ? playFlyAni() : hide(); }

private:
    void playFlyAni()
    {
        constexpr double kFade = 0.5;
        hideMask(kFade);
        for (const auto& part : root().children())
            if (part->name() != "item3" && part->name() != "item4" && part->name() != "spine_completed")
                part->run(fadeOut(kFade));
        // The flight moves and shrinks root as a whole, so the parts that must not travel have to
        // be faded out first.
        after(kFade, [this] { flyToSidebar(); });
    }

    void flyToSidebar()
    {
        constexpr double kTick = 1 / 80.0;
        Node& anchor = node().need("node_fly");
        auto target = ctl_.createFlySidebar(anchor, -1);
        // With no target in the sidebar there is nowhere to fly, so the dialog resets the sidebar
        // and closes directly.
        if (!target) {
            ctl_.resetFlySidebar();
            return hide();
        }
        Vec2 start = root().position(), end = node().fromWorld(anchor.toWorld(target->position));
        float step = CurrentScene::inTheme() ? -50 : 50;
        // Keeps the first short step on the line to the target: from (0, 0) to (400, 200) the
        // slope is 0.5, and a step of 50 moves by (50, 25). When the target is no farther sideways
        // than the step, the slope is 0, which avoids a division by zero or a huge jump.
        float slope = std::abs(end.x - start.x) > std::abs(step) ? (end.y - start.y) / (end.x - start.x) : 0;
        float iconScale = target->icon.scale().x;

        CollectionSpines::playPackSound("ICON_Get");
        root().run(sequence(
            together(moveBy(10 * kTick, {step, step * slope}), scaleBy(10 * kTick, 0.9f)),
            together(eased(ease::circularIn, moveTo(30 * kTick, end)),
                     sequence(scaleTo(15 * kTick, 0.7f * iconScale), scaleTo(15 * kTick, 0.15f * iconScale))),
            call([=, this] { ctl_.playLanding(node(), end, iconScale); }), fadeOut(15 * kTick),
            call(ctl_.resetFlySidebar), delay(0.5), call([this] {
                hide();
                EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_FOOTER_RED);
            })));
    }

    CollectionControl& ctl_ = CollectionControl::getInstance();
    // Read once at construction, so the album opening or closing later does not change how this
    // dialog ends.
    const bool isFly_ = !CollectionPopups::isAlbumOpen();
};

const Popup<CollectionCollectSetDialog> collectSetPopup("collection_collect_set_popup", {"collection_pack"});

} // namespace

/*
 * Shows generic event posters and dialogs in three galleries, each registered under its own name.
 * They share one list of advert names and a base class that sets up the backdrop and scale and
 * places posters; the derived constructors only work out sizes and positions. A name's index in
 * the list decides where it appears.
 */
#include "engine/draw/ColorLayer.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/Activity/Generic/ActivityPoster.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/CreatorUITools.h"

namespace {

// The order matters: the first six names are also shown as dialogs, the first eleven in the
// gallery of shapes. Twenty fill the two columns of the plain gallery; a 21st would land on top of
// the eleventh.
constexpr const char* kGalleryAdverts[] = {"beer_festival_pass_2026",
                                           "halloween_sign_2025",
                                           "mb_sale_promo_40053",
                                           "christmas_offer_2025",
                                           "thanksgiving_daily_treats",
                                           "valentine_day_enter",
                                           "sp_day_mini_game",
                                           "independence_day_enter_mb_2026",
                                           "new_year_pass",
                                           "father_day_all",
                                           "pick_one_ice_cream",
                                           "black_friday",
                                           "maritime_day_shop",
                                           "spring_festival_offer",
                                           "ski_fun_pass",
                                           "easter_offer_2026",
                                           "stamp_rush_sale",
                                           "quest_challenge3",
                                           "circus_carnival_game",
                                           "c_act_40133"};

/// Shows events that have no art of their own. Every second poster has a countdown.
class ActivityGallery : public Node {
protected:
    ActivityGallery()
    {
        add(std::make_shared<ColorLayer>(Color{20, 11, 46}, Size{4000, 4000}, 255));
        setScale(ScreenControl::SHRINKSCALE_H());
    }

    void addPoster(size_t index, Size size, Vec2 center, float scale = 1)
    {
        Node& poster = add(std::make_shared<ActivityPoster>(kGalleryAdverts[index], size));
        poster.setPosition(center);
        poster.setScale(scale);
        // Odd indices end here, so the countdown goes to posters 0, 2, 4 and so on.
        if (index % 2) return;
        auto& time = poster.need("root.time_node").add(std::make_shared<CommonCountDownNode>());
        // A constant in place of a running clock, so the time shown does not depend on when the
        // gallery is opened.
        time.updateWithTime([] { return 7509; });
    }
};

struct AdvertGallery : ActivityGallery {
    AdvertGallery()
    {
        // Two columns of ten, filled from the top: index 0 is at (-145, 648), index 13 at (145,
        // 216).
        for (int i = 0; i < std::ssize(kGalleryAdverts); ++i)
            addPoster(i, {343, 180}, {i < 10 ? -145.f : 145.f, 648 - 144.f * static_cast<float>(i % 10)},
                      0.79f);
    }
};

// Tries the same poster in three formats, from the top down: three wide ones, four tall ones in
// pairs, four small ones in pairs.
struct AdvertShapesGallery : ActivityGallery {
    AdvertShapesGallery()
    {
        for (int i = 0; i < 3; ++i) addPoster(i, {698, 180}, {0, 630 - 186.f * static_cast<float>(i)});
        // This group starts at an odd index, so odd ones go left here: 3 and 4 share the upper
        // row, 5 and 6 the lower.
        for (int i = 3; i < 7; ++i) addPoster(i, {321, 255}, {i % 2 ? -176.f : 176.f, i < 5 ? 30.f : -232.f});
        for (int i = 7; i < 11; ++i)
            addPoster(i, {343, 180}, {i % 2 ? -177.f : 177.f, i < 9 ? -456.f : -640.f});
    }
};

// Puts the shared dialog layout into the look of each of six adverts, without opening real popups.
struct ActivityDialogGallery : ActivityGallery {
    ActivityDialogGallery()
    {
        for (int i = 0; i < 6; ++i) {
            Node& dialog = add(CreatorUITools::getInstance().createUi("activity_common/ui/dialog"));
            dressActivityDialog(dialog.need("root"), ActivityLook::of(kGalleryAdverts[i]));
            // Here even indices go left. The whole-number division i / 2 gives the row, at 480, 0
            // and -480: index 3 is at (178, 0).
            dialog.setPosition(i % 2 ? 178 : -178, 480.f - 480.f * static_cast<float>(i / 2));
            dialog.setScale(0.53f);
        }
    }
};

const auto advertGalleryEntry = ClassRegistry::entryOf<AdvertGallery>("gallery/adverts");
const auto advertShapesEntry = ClassRegistry::entryOf<AdvertShapesGallery>("gallery/advert_shapes");
const auto activityDialogsEntry = ClassRegistry::entryOf<ActivityDialogGallery>("gallery/event_dialogs");

} // namespace

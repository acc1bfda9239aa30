#include "src/Systems/Activity/Generic/ActivityPoster.h"

#include "engine/draw/NineSlice.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"

namespace {

struct PosterPlan {
    Vec2 motifAt;
    float motifSize;
    Vec2 titleAt;
    Size titleBox;
    Vec2 timeAt;
    float timeScale;
};

/// The time lies over the motif's foot, so no gap is left where there is none. Beside a title, the dots of a
/// carousel have room below it.
PosterPlan posterPlanFor(Size size)
{
    float w = size.width, h = size.height, foot = 32 - h / 2;
    if (w < 1.5f * h) // the title above the motif
        return {{0, -0.14f * h}, 0.52f * h, {0, 0.275f * h}, {w - 44, 0.33f * h}, {0, foot}, 0.8f};
    bool isWide = w > 2.8f * h;
    float column = isWide ? 1.3f * h : 0.42f * w, x = (column - w) / 2 + 6, margin = isWide ? 36 : 18;
    return {{x + 2, isWide ? 2.f : 6.f},
            isWide ? 0.8f * h : 0.8f * column,
            {(column - margin) / 2 + 2, 2},
            {w - column - margin - 4, h - 44},
            {x + 8, foot + 13},
            isWide ? 0.85f : 0.7f};
}

} // namespace

ActivityPoster::ActivityPoster(std::string_view activityName, Size size)
{
    ActivityLook look = ActivityLook::of(activityName);
    PosterPlan plan = posterPlanFor(size);
    Node& root = add(std::make_shared<Node>());
    root.setName("root");

    ActivityDress::addBackdrop(root, look, {size.width - 16, size.height - 16}, plan.motifAt,
                               120 + 0.4f * size.width);
    root.add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize(size);
    ActivityDress::addMotifs(root, look, plan.motifAt, plan.motifSize);
    ActivityDress::addTitle(root, look, plan.titleAt, plan.titleBox);

    Node& time = root.add(std::make_shared<Node>());
    time.setName("time_node");
    time.setPosition(plan.timeAt);
    time.setScale(plan.timeScale);
}

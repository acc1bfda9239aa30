/*
 * Builds a scrolling ladder and keeps it in step with the player's level. The first reloadData
 * goes through buildTrack, which creates the rows and a track of tags beside them; later calls
 * reload the list and reuse the track. After that the fill of the track, the tags, the light and
 * the scroll position are set from ChallengeControl's current level. The rows and the track share
 * kLevelPitch as their step, so a change to it moves both together.
 */
#include "src/Systems/Challenge/Header/ChallengePrizeView.h"

#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/ChallengeEndlessNode.h"
#include "src/Systems/Challenge/ChallengeItem.h"
#include "src/Systems/Challenge/Header/ChallengeTagNode.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr float kLevelPitch = ChallengeItem::kSize.height + 20,
                kEndlessRowHeight = ChallengeEndlessNode::kSize.height;

} // namespace

ChallengePrizeView::ChallengePrizeView(ListView& list, bool hasEndless)
    : prizeTableView(list), hasEndless_(hasEndless), maxLevel(ChallengeControl::getInstance().getMaxLevel())
{
}

void ChallengePrizeView::reloadData()
{
    const ChallengeControl& ctl = ChallengeControl::getInstance();
    progress ? prizeTableView.reload() : buildTrack();
    // The inner max keeps the upper bound at 1 or more, as std::clamp needs bounds in order. A
    // level beyond the last one is drawn at the last tag.
    int level = std::clamp(ctl.getCurLevel(), 1, std::max(1, maxLevel));
    progress->need("progress").setSize({12, kLevelPitch * static_cast<float>(level - 1)});
    for (ChallengeTagNode* tag : index_list) tag->updateTag();
    if (spineTag) {
        spineTag->setPosition(0, kLevelPitch * static_cast<float>(level - 1));
        spineTag->setVisible(!ctl.isMaxLevel());
    }
    scrollToLevel(ctl.getCurLevel(), 0);
}

void ChallengePrizeView::buildTrack()
{
    // Rows count from 1. With an endless entry and 10 levels there are 11 rows: row 1 is the
    // endless one, and makeRow passes 1 to 10 for the others.
    prizeTableView.setSpacing(0, 10, 0);
    prizeTableView.setRows(
        maxLevel + hasEndless_,
        [this](int row) { return hasEndless_ && row == 1 ? kEndlessRowHeight : kLevelPitch; },
        [this](int row, const std::shared_ptr<Node>&) { return makeRow(row); });

    Node& track =
        prizeTableView.content().add(CreatorUITools::getInstance().createUi("challenge/ui/node_progress"), 1);
    progress = Handle<Node>(track);
    track.setPosition(55, 70);
    track.need("progress_bg").setSize({10, kLevelPitch * static_cast<float>(std::max(0, maxLevel - 1))});
    // Without a light spineTag stays empty, and reloadData skips it.
    if (Skeleton* light = ChallengeArt::createSpine("tag_light", track)) {
        light->setZ(0);
        spineTag = Handle<Node>(*light);
    }
    for (int level = 1; level <= maxLevel; ++level) {
        index_list.push_back(&track.add(std::make_shared<ChallengeTagNode>(level)));
        index_list.back()->setPosition(0, kLevelPitch * static_cast<float>(level - 1));
    }
}

std::shared_ptr<Node> ChallengePrizeView::makeRow(int row) const
{
    if (hasEndless_ && row == 1) return std::make_shared<ChallengeEndlessNode>();
    auto item = std::make_shared<ChallengeItem>();
    item->updateNode(row - hasEndless_, ChallengeControl::getInstance().getLevelPrizeList(), true);
    return item;
}

void ChallengePrizeView::scrollToLevel(int level, double duration)
{
    // Level 1 lies at the full range, and each further level takes one pitch off. With a range of
    // 1000 and a pitch of 200, level 4 gives 400, while level 7 would give -200 and is held at 0.
    float range = prizeTableView.range();
    float offset = std::clamp(range - kLevelPitch * static_cast<float>(level - 1), 0.f, range);
    duration > 0 ? prizeTableView.scrollTo(offset, duration, ease::linear) : prizeTableView.jumpTo(offset);
}

/*
 * Fills one row of the board from the caller's prize list and the controller's current level. A
 * row can be filled again and again: updateNode sets each state mark anew, and createCurReward
 * empties the prize holder before it adds to it.
 */
#include "src/Systems/Challenge/ChallengeItem.h"

#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/ExtraPrizeItem.h"
#include "src/Systems/Challenge/PrizePair.h"
#include "src/UI/CreatorUITools.h"

// The extra prize flag is read once, here. A row that should follow a later change of it has to be
// built anew.
ChallengeItem::ChallengeItem()
    : ui_(add(CreatorUITools::getInstance().createUi("challenge/ui/challenge_item"))),
      hasExtraPrizeFlag(ChallengeControl::getInstance().showsExtraPrize())
{
    setSize(kSize);
    setAnchor(0.5f, 0.5f);
    ui_.setPosition(kSize.width / 2, kSize.height / 2);
}

void ChallengeItem::updateNode(int index, const Value& dataList, bool updateFlag)
{
    // With 30 prizes, row 1 is level 30 and row 30 is level 1.
    int level = static_cast<int>(dataList.length()) + 1 - index;
    // The flag is inverted because getCurLevel takes true for the snapshot.
    int current = ChallengeControl::getInstance().getCurLevel(!updateFlag);
    setName("level_" + std::to_string(level));
    ui_.need("finished").setVisible(current > level);
    ui_.need("node_prize").setVisible(current <= level);
    ui_.need("lock").setVisible(current < level);
    createCurReward(dataList[level], current == level);
}

void ChallengeItem::createCurReward(const Value& prize, bool is_cur_level)
{
    Node& holder = ui_.need("node_prize");
    holder.removeAllChildren();
    if (!is_cur_level || !hasExtraPrizeFlag) {
        ChallengeArt::createCommonReward(prize, holder, true, true);
    } else if (!ChallengeControl::getInstance().getExtraPrize().empty()) {
        PrizePair pair = PrizePair::addTo(holder, {-90, 1}, {100, 1.5f}, 1.6f);
        ChallengeArt::createCommonReward(prize, pair.left, true, true);
        pair.right.add(std::make_shared<ExtraPrizeItem>(ExtraPrizeItem::Params{.show_common_btn = true}));
    }
}

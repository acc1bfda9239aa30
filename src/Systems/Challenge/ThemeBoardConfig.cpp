/*
 * Supplies the ladder's entry for a bet board. A factory registered under a path decides whether
 * there is an entry; the entry then turns a bet into crowns and a percentage and answers clicks on
 * its icon. Its figures are read from ChallengeControl at each call, but whether it has a boost
 * line is settled in the constructor. applyMPExtraTokenUI builds that line once, and
 * refreshMPExtraTokenUI fills in its amounts and shows or hides it.
 */
#include "src/Systems/Challenge/ThemeBoardConfig.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"

#include <algorithm>

namespace {

/// The star guide has no entry, since no bet fills it sooner.
std::shared_ptr<Object> makeLadderBoardEntry(const Value&, const Once<>&)
{
    const ChallengeControl& challenge = ChallengeControl::getInstance();
    bool earnsCrowns = challenge.canPlay() && challenge.getMissionType() != ChallengeRules::kLevelUpMission;
    return earnsCrowns ? std::make_shared<ThemeBoardConfig>() : nullptr;
}

const ClassRegistry::Entry themeBoardConfigEntry("Systems/Challenge/ThemeBoardConfig", makeLadderBoardEntry);

Label& addBoostLineLabel(Node& parent, const char* name, float size, Color outline, int z)
{
    auto& label = parent.add(std::make_shared<Label>("commonfonts/Glober-Heavy.ttf", size), z);
    label.setName(name);
    label.setOutline(outline, 2);
    return label;
}

} // namespace

ThemeBoardConfig::ThemeBoardConfig() : hasBoostLine_(ChallengeControl::getInstance().getIsShowMPExtraToken())
{
}

std::string ThemeBoardConfig::getActIcon() const
{
    // A mission type of 0 takes the icon of the big win mission, so the path always has a number.
    int type = ChallengeControl::getInstance().getMissionType();
    return "challenge/nopack/theme_board_icon" +
           std::to_string(type ? type : ChallengeRules::kBigWinMission) + ".png";
}

double ThemeBoardConfig::getProgress(double bet) const
{
    const ChallengeControl& challenge = ChallengeControl::getInstance();
    // A bet below the target bet gives -1, which sets it apart from a real share of 0 percent.
    if (bet < challenge.getTargetBet()) return -1;
    // If a bet earns 30 crowns and the maximum is 120, the result is 25. Anything above the
    // maximum stays at 100.
    return std::min(100.0, getNum(bet) / challenge.getMaxTokenNum() * 100);
}

double ThemeBoardConfig::getNum(double bet) const
{
    return ChallengeControl::getInstance().getTokenNum(bet);
}

void ThemeBoardConfig::onClickIcon(BaseSlotControl& theme_ctl, bool is_lock) const
{
    // The cast drops the dialog's result, since both branches of the conditional must be void.
    is_lock ? raiseBet(theme_ctl) : void(ChallengeControl::getInstance().popupMainDialog());
}

void ThemeBoardConfig::applyMPExtraTokenUI(const Item& item) const
{
    // The row's name also marks that the line has been built, so a second call for the same item
    // adds nothing.
    if (!hasBoostLine_ || item.node.find("labelNumMpRow")) return;
    double rate = ChallengeControl::getInstance().getEffectiveChallengeBuffRate();
    Label& percent = addBoostLineLabel(item.node, "labelMpExtraPct", 22, {20, 10, 10}, 10);
    // A rate of 0.2 reads "+20%".
    percent.setText("+" + FONTS::formatNumber(rate * 100) + "%");
    percent.setPosition(item.progress_node.position() + Vec2{45, 45});
    percent.shrinkToWidth(72);

    Node& row = item.node.add(std::make_shared<Node>(), 5);
    row.setName("labelNumMpRow");
    Label& before = addBoostLineLabel(row, "labelMpExtraBefore", 20, {74, 23, 192}, 1);
    // The amount without the boost stands to the left of the main number, grey and struck through.
    before.setPosition(item.labelNum.position() - Vec2{58, 0});
    before.setColor({123, 123, 123});
    before.setStrikeThrough(true);
    before.shrinkToWidth(50);

    item.labelNum.shrinkToWidth(65);
    item.labelNum.setZ(100);
    ChallengeArt::createSpine("power_footer", item.progress_node);
    // The row's label has no text until this call writes the amounts.
    refreshMPExtraTokenUI(item, true);
}

void ThemeBoardConfig::refreshMPExtraTokenUI(const Item& item, bool show_challenge_buff) const
{
    Node* row = item.node.find("labelNumMpRow");
    if (!row) return;
    // The percentage and the light are looked up by name and may be absent; the null check passes
    // over them.
    for (Node* part : {row, item.node.find("labelMpExtraPct"), item.progress_node.find("spineItemLight")})
        if (part) part->setVisible(show_challenge_buff);
    if (!show_challenge_buff) return;
    // The main number becomes the boosted amount, and the plain one for the same bet moves to the
    // struck-through label.
    double boosted = ChallengeControl::getInstance().getTokenAdditionBuffRateNum(item.bet);
    row->need<Label>("labelMpExtraBefore").setText(FONTS::formatByCount4(getNum(item.bet), 5, true));
    item.labelNum.setText(FONTS::formatByCount4(boosted, 5, true));
}

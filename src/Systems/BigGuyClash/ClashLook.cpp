/*
 * Gathers the number formats, picture paths, sounds and small node fillers that the clash's header
 * and dialogs share. The functions keep no state: those that depend on the round ask
 * BigGuyClashControl at each call, so a node keeps its old look until it is filled again. The
 * token type decides which icons are visible and which light animation a jar gets.
 */
#include "src/Systems/BigGuyClash/ClashLook.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/CommonUI/Avatar.h"

namespace {

// Jars count from 1 and the list from 0: of {5, 9}, jar 2 gives 9, while jars 0 and 3 give 0.
// Callers can therefore ask for a jar without checking the length.
double entryOfJar(const std::vector<double>& list, int jar)
{
    return jar >= 1 && jar <= std::ssize(list) ? list[jar - 1] : 0;
}

} // namespace

std::string ClashLook::bananaText(double bananas)
{
    return FONTS::formatByCount4(bananas, 3, false, true);
}

std::string ClashLook::crownText(double crowns)
{
    return FONTS::formatByCount4(crowns, 5, true, true);
}

// The bet is converted by shownBet() before it is formatted, so pass the raw bet and not one
// already converted.
std::string ClashLook::betText(double bet)
{
    return FONTS::formatByExactLength(BigGuyClashControl::shownBet(bet), 4, {}, false);
}

std::string ClashLook::picture(const std::string& name)
{
    return "#big_guy_clash/textures/" + name + ".png";
}

void ClashLook::playSound(std::string_view name)
{
    Jukebox::playMusic(name, {.resPath = "big_guy_clash/sounds/"});
}

double ClashLook::crownsOf(int jar)
{
    return entryOfJar(BigGuyClashControl::getInstance().getCrownList(), jar);
}

double ClashLook::targetOf(int jar)
{
    return entryOfJar(BigGuyClashControl::getInstance().getTargetList(), jar);
}

// Both children must be in the layout, because the one that does not match is looked up too, to be
// hidden.
void ClashLook::showType(Node& node, const std::string& prefix)
{
    for (int type : {1, 2})
        node.need(prefix + std::to_string(type))
            .setVisible(type == BigGuyClashControl::getInstance().getChallengeType());
}

void ClashLook::showCrowns(Node& node, double crowns)
{
    node.need<Label>("lbl").setText(crownText(crowns));
    showType(node.need("icon_node"), "icon_");
}

// The skeleton holds the animations of both types in one row: jar 2 plays animation2 for type 1
// and animation5 for type 2.
void ClashLook::shine(Node& jarNode, int jar)
{
    int number = jar + (BigGuyClashControl::getInstance().getChallengeType() == 2 ? 3 : 0);
    std::string animation = "animation" + std::to_string(number);
    auto& light = jarNode.need<Skeleton>("sp");
    // Starting the same animation again would throw it back to its first frame at every redraw.
    if (light.current() != animation) light.play(animation, true);
}

void ClashLook::addPlayerHead(Node& place, float size)
{
    place.add(std::make_shared<Avatar>(size)).followPlayer();
}

void ClashLook::addOpponentHead(Node& place, float size)
{
    constexpr int kDefaultIcon = 12;
    // Without robot data this is an empty table, and the head then falls back to the default icon.
    Value info = BigGuyClashControl::getInstance().getRobotInfo();
    place.add(std::make_shared<Avatar>(size))
        .updateHead(info["icon"].integer(kDefaultIcon), info["frame"].integer());
}

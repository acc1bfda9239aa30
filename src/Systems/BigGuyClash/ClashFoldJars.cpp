/*
 * Shows the highest jar reached in the folded header, or jar 1 as still closed when there is none.
 * If a higher jar remains and the round is running, a looping action alternates it with the next
 * jar and the bananas that one needs. Each update first stops the old loop and resets the
 * opacities, then builds everything anew from the round. A newly reached jar is also marked by a
 * sound and a light, once per jar.
 */
#include "src/Systems/BigGuyClash/ClashFoldJars.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/SpineTools.h"

void ClashFoldJars::updateFoldJarNode()
{
    constexpr int kTopJar = 3;
    const ClashRound& clash = BigGuyClashControl::getInstance();
    // Index 0 gives reached 0 but shown 1, so there is a jar to draw from the start. Indexes above
    // 3 are drawn as jar 3.
    int reached = std::min(clash.getMaxCrownIndex(), kTopJar), shown = std::max(reached, 1);
    Node &current = fold_.need("jar_node.cur_jar_node"), &next = fold_.need("jar_node.next_jar_node"),
         &hint = fold_.need("jar_unlock_node");
    auto dress = [&clash](Node& node, int jar, bool isReached) {
        node.need<Sprite>("jar").setPicture(ClashLook::picture(
            format("fold_jar/%d_%d_%d", clash.getChallengeType(), jar, isReached ? 2 : 1)));
        node.need("sp").setVisible(isReached);
        if (isReached) ClashLook::shine(node, jar);
    };

    // The loop runs on the parent and its fades on the three nodes, so all four have to stop. A
    // leftover fade would otherwise overwrite the opacities set next.
    for (Node* node : {current.parent(), &current, &next, &hint}) node->stopAll();
    current.setOpacity(255);
    next.setOpacity(0);
    hint.setOpacity(reached == 0 ? 255 : 0);
    dress(current, shown, reached > 0);
    ClashLook::showCrowns(fold_.need("token_node"), ClashLook::crownsOf(shown));
    // Nothing is unlocked yet, so neither the loop nor the announcement below applies.
    if (reached == 0) return showUnlockHint(1);

    // The next jar is dressed while its opacity is 0, ready for the first turn of the loop.
    if (reached < kTopJar && clash.isInClash()) {
        dress(next, reached + 1, false);
        showUnlockHint(reached + 1);
        startCarousel(reached);
    }
    // Redrawing the same jar ends here. A new header starts from 0, so its first drawing with a
    // jar already reached does play the sound and the light.
    if (std::exchange(announced_, reached) == reached) return;
    ClashLook::playSound("jar");
    SpineTools::addSpineAnimation(fold_.need("ani_node_2"),
                                  {.file = "big_guy_clash/spines/top/jdt",
                                   .animateName = reached == 1 ? "jiangli_jiesuo" : "jiangli_up"});
}

void ClashFoldJars::showUnlockHint(int jar)
{
    Node& hint = fold_.need("jar_unlock_node");
    hint.need<Label>("banana_node.lbl").setText(numberText(ClashLook::targetOf(jar)));
    EventLayout::adaptRootContent(hint.need("banana_node"), 100, 5);
    hint.need<Sprite>("sprite_desc")
        .setPicture(
            ClashLook::picture(jar == 1 ? "theme_header/theme_header_33" : "theme_header/theme_header_32"));
}

// The reached jar stays for 8 seconds and the next for 5, with fades of 0.2 seconds inside those
// times. The crown texts are computed while the sequence is built, so a changed crown list shows
// only after another updateFoldJarNode(). The actions capture the fold node itself and not this
// object.
void ClashFoldJars::startCarousel(int reached)
{
    auto turnTo = [&fold = fold_, reached](int jar) {
        return call([&fold, isNext = jar > reached, crowns = ClashLook::crownText(ClashLook::crownsOf(jar))] {
            constexpr double kFade = 0.2;
            fold.need<Label>("token_node.lbl").setText(crowns);
            fold.need("jar_node.cur_jar_node").run(fadeTo(kFade, isNext ? 0 : 255));
            for (const char* path : {"jar_node.next_jar_node", "jar_unlock_node"})
                fold.need(path).run(fadeTo(kFade, isNext ? 255 : 0));
        });
    };
    fold_.need("jar_node").run(forever(sequence(delay(8), turnTo(reached + 1), delay(5), turnTo(reached))));
}

/*
 * Builds the tag from the package's layout and lets its words and its countdown fade into each
 * other for as long as it lives.
 */
#include "src/Systems/ChargeBonus/ExpDoubleTag.h"

#include "src/Systems/ChargeBonus/BoosterTime.h"
#include "src/UI/CreatorUITools.h"

ExpDoubleTag::ExpDoubleTag(double endTs)
{
    constexpr const char* kLayout = "charge_bonus/ui/tag_node";
    auto& layouts = CreatorUITools::getInstance();
    if (!layouts.hasLayout(kLayout)) return;
    Node& tag = add(layouts.createUi(kLayout));
    // The countdown starts transparent because the loop begins with the words.
    tag.need("time_label").setOpacity(0);
    showBoosterTime(tag.need<Label>("time_label"), endTs);
    playLoopAni(tag);
}

void ExpDoubleTag::playLoopAni(Node& tag)
{
    constexpr double kShown = 5, kFade = 0.5;
    auto change = [](Node& from, Node& to) {
        auto fade = [&from, &to] {
            from.run(fadeOut(kFade));
            to.run(fadeIn(kFade));
        };
        return sequence(delay(kShown), call(fade), delay(kFade));
    };
    Node &words = tag.need("label"), &time = tag.need("time_label");
    // One round lasts 11 seconds: 5 shown and 0.5 of fading for each of the two.
    tag.need("bg").run(forever(sequence(change(words, time), change(time, words))));
}

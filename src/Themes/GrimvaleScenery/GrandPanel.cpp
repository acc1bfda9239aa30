/*
 * Runs three things on one panel: a logo that flashes in an endless round, a title that adapts to
 * the room above the reels, and the effects of a jackpot win. The round and the title start in the
 * constructor, and later changes of the screen or the header lead back to adaptTopLogo(). The win
 * effects are started and stopped from outside and touch neither of the other two.
 */
#include "src/Themes/GrimvaleScenery/GrandPanel.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/SuspensionHeader.h"

namespace grimvale {

namespace {

// At 166 or less there is no title, above that the small one, and above 220 the large one. At 265
// the large one has its full height.
constexpr double kLeastRoom = 166, kMuchRoom = 220, kBestRoom = 265;

} // namespace

GrandPanel::GrandPanel(const SceneryHost& host)
    : SceneryPart(host), panel_(host.part("bonus_node.node0")), logo_(panel_.need("Image_bonus")),
      effect_(panel_.need("effect"))
{
    // The text is optional, so pulseText() and stopEffects() test for it.
    if (Node* text = panel_.find("jpText")) text_ = *text;
    playGrandLogo();
    followScreen();
}

/// Now and then the word swells, and light bursts from it.
void GrandPanel::playGrandLogo()
{
    auto flash = [this] {
        auto back = [this] { logo_.run(sequence(scaleTo(0.3, 1), call([this] { playGrandLogo(); }))); };
        auto light = host_.art().addSpineAnimation({.key = "grand_idle",
                                                    .parent = &effect_,
                                                    .completeCallback = back,
                                                    .animation = "animation",
                                                    .isLoop = false});
        // Without a light there is no completion to wait for, so the logo shrinks back at once and
        // the round goes on.
        if (!light) back();
    };
    logo_.stopAll();
    logo_.setScale(1);
    logo_.run(sequence(delay(23), scaleTo(0.1, 1.1f), call(flash)));
}

// --- The title ---

void GrandPanel::followScreen()
{
    constexpr int kFitTag = 1;
    auto resized = [this](const Value&) {
        // Several events in a row leave one pending adaptation, as each new one replaces the last.
        panel_.stop(kFitTag);
        panel_.run(sequence(delay(0), call([this] { adaptTopLogo(); })), kFitTag); // the view fits first
    };
    for (const char* event :
         {EVENTNAMES::SYSTEM::SCREEN_RESIZE, EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED})
        EventCenter::registerObjectEvent(event, resized, *this);
    adaptTopLogo();
}

/// The title goes between content and header.
void GrandPanel::adaptTopLogo()
{
    double room = host_.headroom();
    Node *title = panel_.find("logo_node_top"), *decoration = panel_.find("node_dec");
    if (!title || !decoration) return;
    bool fits = room > kLeastRoom, isLarge = room > kMuchRoom;
    title->setVisible(fits);
    decoration->setVisible(fits);
    Node &small = panel_.need("top_logo_base1"), &large = panel_.need("top_logo_base2");
    small.setVisible(fits && !isLarge);
    large.setVisible(fits && isLarge);
    if (!fits) return;

    Node &words = title->need("title"), &subtitle = title->need("subtitle");
    // Runs when the title first fits. Later calls find the children that the animations left in
    // the node and do not start them twice.
    if (words.children().empty()) playTitle(words, subtitle, *decoration);
    // How far the room is from the best, in either direction; it lowers the large title. With a
    // room of 240 it is 25, which puts the words at 46 - 25 = 21, the subtitle at 13 and the base
    // at 162.
    double away = std::abs(kBestRoom - room);
    for (Node* node : {&words, &subtitle}) node->setScale(isLarge ? 1.1f : 0.95f);
    words.setPosition({words.x(), isLarge ? 46 - away : -20.5});
    subtitle.setPosition({subtitle.x(), isLarge ? 38 - away : -16.5});
    if (isLarge) large.setPosition({large.x(), 187 - away});
}

void GrandPanel::playTitle(Node& words, Node& subtitle, const Node& decoration) const
{
    host_.playLoop("top_title", "animation", words);
    host_.playLoop("top_subtitle", "animation", subtitle);
    host_.playLoop("decoration", "idle1", decoration.need("spine1"));
    host_.playLoop("decoration", "idle2", decoration.need("spine2"));
}

// --- The jackpot is won ---

void GrandPanel::showParticle(const std::string& file)
{
    // A new effect replaces the old one at once, so one at most belongs to particle_.
    if (particle_) particle_->removeFromParent();
    particle_ = host_.art().addParticle(file, effect_, {.zOrder = 25});
}

void GrandPanel::pulseText()
{
    if (!text_) return;
    text_->stopAll();
    text_->run(forever(sequence(scaleTo(0.4, 1.1f), scaleTo(0.4, 1))));
}

void GrandPanel::stopEffects()
{
    if (text_) {
        text_->stopAll();
        // The pulse may have been stopped halfway, at a scale of up to 1.1.
        text_->setScale(1);
    }
    if (!particle_) return;
    particle_->stopEmitting();
    particle_->removeWhenFinished = true;
    // Particles that are still fading out no longer belong to the panel, so a later showParticle()
    // does not cut them off.
    particle_ = {};
}

} // namespace grimvale

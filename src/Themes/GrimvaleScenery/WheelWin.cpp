/*
 * Plays the win over the stopped wheel in stages: showField() blinks the field that was hit,
 * showCentre() pops up the picture with its plate and light, and leave() shrinks and fades it all.
 * clear() then detaches the light skeletons, which are made once in the constructor and used again
 * for each win.
 */
#include "src/Themes/GrimvaleScenery/WheelWin.h"

namespace grimvale {

namespace {

// Indexes into lights_, so their order must match the list in the constructor.
enum { Field, Burst, Centre };

/// Appears with a leap over its size.
Action pop(float over, float back)
{
    // pop(1.1, 0.88) on a node at scale 0 goes to 1.1, back to 0.88 and settles at 1, in 0.4
    // seconds.
    return sequence(scaleTo(0.2, over), scaleTo(0.1, back), scaleTo(0.1, 1));
}

} // namespace

WheelWin::WheelWin(const SceneryHost& host, Node& above)
    : host_(host), above_(above), picture_(above.need<Sprite>("win_center_image1")),
      plate_(above.need("win_center_image2")),
      lights_{{above.need("wheel_win1"), host.makeSkeleton("win_up")},
              {above.need("wheel_win2"), host.makeSkeleton("win_up_burst")},
              {above.need("wheel_win3"), host.makeSkeleton("win_center")}}
{
    picture_.setVisible(false);
    plate_.setVisible(false);
}

Node& WheelWin::play(size_t holder, const char* animation, bool loops)
{
    const Light& light = lights_[holder];
    light.holder.add(light.skeleton);
    light.skeleton->play(animation, loops);
    return light.holder;
}

void WheelWin::showField()
{
    Node& field = play(Field, "idle", true);
    field.setOpacity(0);
    // Four blinks of 0.45 seconds and a last fade of 0.2 make two seconds, after which the wheel
    // calls showCentre().
    field.run(sequence(repeat(4, sequence(fadeTo(0.1, 255), delay(0.15), fadeTo(0.2, 110))), fadeTo(0.2, 0)));
    // Opacity is set again because leave() has faded this holder to 0 in an earlier win.
    play(Burst, "zha", false).setOpacity(255);
}

void WheelWin::showParticles()
{
    const ThemeArt& art = host_.art();
    Node& sides = above_.need("bottom_particle");
    particles_ = {art.addParticle("particle_grand_wheel_win", above_.need("jp_win_effect"), {.zOrder = 15}),
                  art.addParticle("particle_jet_left", sides, {.pos = {-380, -800}, .zOrder = 20}),
                  art.addParticle("particle_jet_right", sides, {.pos = {380, -800}, .zOrder = 25})};
}

void WheelWin::showCentre(int resultValue)
{
    host_.setPicture(picture_, host_.config("wheel_config")["win_sprite_file_path"][resultValue]);
    for (Node* node : {static_cast<Node*>(&picture_), &plate_}) {
        node->setScale(0);
        node->setVisible(true);
    }
    // The light in the centre joins after 0.1 + 0.4 = 0.5 seconds, when the picture has settled.
    picture_.run(sequence(delay(0.1), pop(1.1f, 0.88f),
                          call([this] { fade(play(Centre, "idle", true), 0, 255, 0.3); })));
    plate_.run(sequence(scaleTo(0.2, 1.2f), scaleTo(0.1, 1)));
}

void WheelWin::pulse()
{
    picture_.run(forever(sequence(scaleTo(0.4, 1.1f), scaleTo(0.4, 1))));
}

void WheelWin::leave(float swell)
{
    // Ends the endless pulse, which would go on changing the scale against the exit below.
    picture_.stopAll();
    picture_.setScale(1);
    for (Node* node : {static_cast<Node*>(&picture_), &plate_})
        node->run(sequence(scaleTo(0.1, swell), scaleTo(0.3, 0)));
    for (const Light& light : lights_) light.holder.run(fadeTo(0.3, 0));
    for (const auto& particles : particles_) {
        // Particles already in the air may finish; each system then removes itself, so the handles
        // can be dropped at once.
        particles->stopEmitting();
        particles->removeWhenFinished = true;
    }
    particles_.clear();
}

void WheelWin::clear()
{
    // Only detaches them: lights_ still owns the skeletons, and play() adds them again.
    for (const Light& light : lights_) light.skeleton->removeFromParent();
}

} // namespace grimvale

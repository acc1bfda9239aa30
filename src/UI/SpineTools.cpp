#include "src/UI/SpineTools.h"

Skeleton* SpineTools::addSpineAnimation(Node& parent, const Spine& spine)
{
    auto skeleton = std::make_shared<Skeleton>(spine.file);
    if (!Skeleton::exists(spine.file)) return nullptr;
    skeleton->setPosition(spine.pos);
    skeleton->setTimeScale(spine.timeScale);
    skeleton->play(spine.animateName, spine.isLoop);
    parent.add(skeleton, spine.zOrder);

    Skeleton* self = skeleton.get(); // its own listener and actions
    bool stays = spine.isRetain.value_or(spine.isLoop);
    skeleton->onEnd(
        [self, stays, callback = spine.completeCallback, wait = spine.callbackDelay](const auto&) {
            std::vector<Action> steps = {delay(wait), call([self, callback] {
                                             if (callback) callback(*self);
                                         })};
            if (!stays) steps.push_back(removeSelf());
            self->setVisible(stays);
            self->run(sequenceOf(std::move(steps)));
        });
    return self;
}

void SpineTools::playAnimationDelayCallback(Skeleton& skeleton, const std::string& animation,
                                            std::function<void()> callback)
{
    skeleton.play(animation, false);
    skeleton.onEnd([&skeleton, animation, callback = std::move(callback)](const std::string& ended) {
        if (ended != animation) return;
        auto done = callback; // goes with the listener
        skeleton.onEnd(nullptr);
        if (done) done();
    });
}

void SpineTools::spChangeAnimation(Skeleton& skeleton, const std::string& animation, bool loop)
{
    skeleton.setToSetupPose();
    skeleton.play(animation, loop);
}

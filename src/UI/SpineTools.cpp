/*
 * Makes skeletons from files, plays animations on them and ties what follows to their end.
 * addSpineAnimation() goes through load(), so a missing file is reported there and ends in null. A
 * skeleton's end listener does the rest: it has the skeleton removed unless it stays, and calls
 * back at once or after a delay.
 */
#include "src/UI/SpineTools.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Ports/Packages.h"

std::shared_ptr<Skeleton> SpineTools::load(const std::string& file)
{
    if (Skeleton::exists(file)) return std::make_shared<Skeleton>(file);
    if (Config::appDebugMode) {
        errors::report("Spine not exist " + file, "skeleton");
        return nullptr;
    }
    logs::warn("Spine not exist " + file);
    Value info = Ports::Packages::getResInfoByResPath(file);
    // A path that belongs to no known package is still reported, with the path alone.
    if (!info) info = {{"path", file}};
    info.set("current", "miss_file");
    info.set("msg", "spine");
    send_codeInfo_VL(Splunk_Type::Error, info);
    return nullptr;
}

std::string SpineTools::getSpinePng(std::string_view skeletonFile)
{
    // Without a folder, npos + 1 wraps to 0. A dot counts only within the file name: in "a.b/c" it
    // lies before folderEnd, and nothing is cut off.
    size_t folderEnd = skeletonFile.find_last_of("/\\") + 1, dot = skeletonFile.rfind('.');
    std::string base(skeletonFile.substr(0, dot >= folderEnd ? dot : skeletonFile.npos));
    if (Files::exists(base + ".png")) return base + ".png";
    std::string atlas = trim(Files::read(base + ".atlas").value_or(""));
    // The atlas begins with its first page's name, so all before the first ".png" is that name:
    // "c2.png" in the atlas of "dir/c.json" gives "dir/c2.png".
    size_t nameEnd = atlas.find(".png");
    return nameEnd == atlas.npos ? "" : base.substr(0, folderEnd) + atlas.substr(0, nameEnd) + ".png";
}

Skeleton* SpineTools::addSpineAnimation(Node& parent, const Spine& spine)
{
    auto skeleton = load(spine.file);
    if (!skeleton) return nullptr;
    skeleton->setPosition(spine.pos);
    skeleton->setTimeScale(spine.timeScale);
    skeleton->play(spine.animateName, spine.isLoop);
    parent.add(skeleton, spine.zOrder);

    // A plain pointer, because a shared one kept in the skeleton's own listener would hold the
    // skeleton for good.
    Skeleton* self = skeleton.get(); // its own listener and actions
    bool stays = spine.isRetain.value_or(spine.isLoop);
    skeleton->onEnd([self, stays, callback = spine.completeCallback,
                     wait = spine.callbackDelay](const std::string& animation) {
        // The parent removes it, so that a callback that stops the skeleton's actions does not keep it.
        if (!stays && self->parent())
            self->parent()->run(call([ended = Handle<Skeleton>(*self)] {
                // Something else may have removed the skeleton before the parent gets to this
                // action.
                if (ended) ended->removeFromParent();
            }));
        if (!callback) return;
        if (wait <= 0) return callback(*self, animation);
        self->run(sequence(delay(wait), call([=] { callback(*self, animation); })));
    });
    return self;
}

void SpineTools::playAnimationDelayCallback(Skeleton& skeleton, const std::string& animation,
                                            std::function<void()> callback)
{
    skeleton.play(animation, false);
    skeleton.onEnd([&skeleton, animation, callback = std::move(callback)](const std::string& ended) {
        // The end of another animation leaves the listener in place, still waiting for this one.
        if (ended != animation) return;
        auto done = callback; // goes with the listener
        // Cleared before the call, since the callback may set a new listener on this skeleton,
        // which clearing afterwards would wipe out.
        skeleton.onEnd(nullptr);
        if (done) done();
    });
}

void SpineTools::spChangeAnimation(Skeleton& skeleton, const std::string& animation, bool loop)
{
    // Bones and slots that the new animation does not move would otherwise stay as the last one
    // left them.
    skeleton.setToSetupPose();
    skeleton.play(animation, loop);
}

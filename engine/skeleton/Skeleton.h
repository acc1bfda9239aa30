#pragma once

#include "engine/scene/Node.h"
#include "engine/skeleton/Painter.h"
#include "engine/skeleton/Track.h"

/// An animated figure of bones, read from Spine-format JSON with a text atlas.
///
/// The skeleton's origin lies at the node's position, whatever the anchor. Anchor and size, at first those of
/// the file's header, only say where the node's box is.
///
/// What the reader knows:
/// - `<name>.json` of versions 3 and 4 (curves are written as the header's "spine" says: "3.8.99", "4.1.0").
/// - `<name>.atlas` in either spelling; pictures may be trimmed and rotated, and are not premultiplied.
/// - Bones with all five ways to inherit. Slots with colour and the blends normal and additive.
/// - Skins; what one lacks comes from "default".
/// - Attachments: region, mesh with or without weights, linkedmesh, and clipping by a convex polygon.
/// - Timelines: rotate, translate, scale and shear, also by axis; attachment, color, rgba, rgb, alpha;
///   deform, drawOrder, events by name, and the mix of ik. Curves: linear, stepped, Bezier.
/// - IK with one or two bones: target, mix, bendPositive, order.
///
/// Not: transform, path and physics constraints, dark colours, sequences, other blends, the binary format.
/// Constraints and timelines that it does not know are left out with a log line.
class Skeleton : public Node {
public:
    using Listener = std::function<void(const std::string&)>;

    /// By path without extension below the search paths. When files are missing or broken, one log line tells
    /// it, and the node stays empty.
    explicit Skeleton(std::string_view name);

    static bool exists(std::string_view name);
    /// Reads the files now and the pictures in a worker; `done` is called in a later frame, also on failure.
    /// All of it is kept while somebody holds the result.
    static std::shared_ptr<const void> preload(std::string_view name, std::function<void()> done);
    /// Frees the data that no node uses, or all data below a folder, for packages that were replaced.
    static void purge() { skeleton::Data::purge(); }
    static void forget(std::string_view folder) { skeleton::Data::forget(folder); }

    /// Plays an animation at once; when it ends, its last pose stays. Higher tracks override lower ones. An
    /// unknown animation is logged once and changes nothing.
    void play(std::string_view animation, bool loop, int track = 0);
    /// Queues an animation. It starts when the previous one (or its current loop) ends, or `delay` seconds
    /// after the previous one started.
    void queue(std::string_view animation, bool loop, double delay = 0, int track = 0);
    /// The track stands still as it is. (To stop an action by its tag: Node::stop.)
    void stop(int track = 0);
    /// What stopped tracks left behind goes back to the setup pose.
    void setToSetupPose();
    /// Sets the cross-fade time between two animations; the default is 0.
    void setMix(std::string_view from, std::string_view to, double seconds);
    void setTimeScale(double factor) { timeScale_ = std::max(0.0, factor); }
    /// "" is the default skin.
    void setSkin(std::string_view name);

    bool hasAnimation(std::string_view name) const;
    double duration(std::string_view animation) const;
    /// What plays on the track, or has ended there; "" when nothing does.
    std::string current(int track = 0) const;

    /// Called with the animation's name each time one completes, a loop at the end of each round. One
    /// listener; null cancels it. It may play something else and remove the skeleton.
    void onEnd(Listener listener) { onEnd_ = std::move(listener); }
    /// The same with the names of events in the animations.
    void onEvent(Listener listener) { onEvent_ = std::move(listener); }

    /// The node that moves, turns, scales and fades with a slot and is drawn right above its picture; what is
    /// added to it goes along. Null when there is no such slot.
    Node* slotNode(std::string_view slot);
    /// False when there is no such slot.
    bool attachToSlot(std::string_view slot, std::shared_ptr<Node> node);
    /// From the bone's space to this node's own. An unknown bone lies at the skeleton's origin.
    Transform boneTransform(std::string_view bone);

    /// Where the pictures are in the setup pose, in this node's own space, with those that only what plays
    /// now shows. Those that only add light are left out.
    std::vector<Rect> pictureBoxes() const;

    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

protected:
    void update(double seconds) override;

private:
    struct Mix {
        const skeleton::Animation *from, *to;
        double seconds;
    };
    struct Follower {
        int slot;
        Handle<Node> node;
    };

    const skeleton::Animation* find(std::string_view animation) const;
    double mix(const skeleton::Animation* from, const skeleton::Animation* to) const;
    void forgetNotices(const skeleton::Track& track);
    void tell();
    void changed();
    void pose();
    void follow();
    Node* follower(int slot) const;
    bool isFollower(const Node& node) const;
    const skeleton::Attachment* shown(int slot, const skeleton::Pose& pose) const;
    void drawSlots(Canvas& canvas, const Transform& world, const Paint& own, const Paint& forFollowers);
    Transform origin() const;

    std::shared_ptr<const skeleton::Data> data_; // never null, empty when it could not be read
    std::map<int, skeleton::Track> tracks_;
    std::vector<Mix> mixes_;
    double timeScale_ = 1;
    size_t skin_ = 0;
    Listener onEnd_, onEvent_;
    std::vector<skeleton::Track::Notice> notices_;

    bool isStale_ = true; // the pose is older than the tracks
    skeleton::Pose pose_;
    std::vector<Transform> bones_;
    std::vector<Follower> followers_;
    skeleton::Painter painter_;
};

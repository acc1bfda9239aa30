/*
 * Shows an animated skeleton as a scene node. Tracks hold the playing times; pose() turns them
 * into slot and bone values and has the bones placed from those, and drawing and followers read
 * the result. In each update() the tracks advance first, then come the pose and the followers, and
 * the listeners are told last. isStale_ ties this together: play(), queue() and setToSetupPose()
 * set it through changed(), and pose() works only while it is set. Code that reads pose_ or bones_
 * therefore has to call pose() first.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/core/Log.h"
#include "engine/core/Workers.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Rig.h"

#include <cmath>
#include <numbers>

using namespace skeleton;

Skeleton::Skeleton(std::string_view name) : data_(Data::load(name))
{
    // Empty data stands in, so no method has to check for null. Its lack of bones also keeps
    // find() from logging each animation name.
    if (!data_) data_ = std::make_shared<Data>();
    const Rect& bounds = data_->bounds;
    setSize({bounds.width, bounds.height});
    // The anchor is the fraction of the box at which the skeleton's origin lies. With x = -50 and
    // a width of 200 it is 0.25, which origin() turns back into 50. A box without extent would
    // divide by zero.
    if (bounds.width > 0 && bounds.height > 0) setAnchor(-bounds.x / bounds.width, -bounds.y / bounds.height);
}

bool Skeleton::exists(std::string_view name)
{
    return Files::exists(std::string(name) + ".json");
}

std::shared_ptr<const void> Skeleton::preload(std::string_view name, std::function<void()> done)
{
    auto data = Data::load(name);
    if (data)
        for (const std::string& picture : data->pictures) Texture::preload(picture, nullptr);
    // This comes after all of them, since results keep the order of their jobs.
    Workers::shared().finish(std::move(done));
    return data;
}

// --- Playing ---

void Skeleton::play(std::string_view name, bool loop, int track)
{
    const Animation* animation = find(name);
    if (!animation) return;
    // This creates the track on first use. A map never moves its elements, so a notice can tell
    // its track by address.
    Track& on = tracks_[track];
    // When a listener calls play() from within tell(), what the replaced animation still had to
    // tell is dropped here.
    forgetNotices(on);
    // The fade is looked up while current() is still the old animation. With none, `from` is null,
    // matches no entry and gives 0.
    on.play(*animation, loop, mix(on.current(), animation));
    changed();
}

void Skeleton::queue(std::string_view name, bool loop, double delay, int track)
{
    const Animation* animation = find(name);
    if (!animation) return;
    Track& on = tracks_[track];
    // The fade starts from the animation queued last, which will be the one before this, and not
    // from the one playing now.
    on.queue(*animation, loop, delay, mix(on.last(), animation));
    changed();
}

void Skeleton::stop(int track)
{
    auto on = tracks_.find(track);
    if (on == tracks_.end()) return;
    forgetNotices(on->second);
    on->second.stop();
}

void Skeleton::setToSetupPose()
{
    // Only stopped tracks let go; the others keep playing. The next pose() starts from the setup
    // pose, so what the released ones had moved falls back.
    for (auto& [number, track] : tracks_) track.release();
    changed();
}

void Skeleton::setMix(std::string_view from, std::string_view to, double seconds)
{
    const Animation *first = find(from), *second = find(to);
    if (!first || !second) return;
    // Each ordered pair is kept once, so mix() can take the first match. The way back, from `to`
    // to `from`, is a pair of its own.
    std::erase_if(mixes_, [=](const Mix& known) { return known.from == first && known.to == second; });
    mixes_.push_back({first, second, seconds});
}

void Skeleton::setSkin(std::string_view name)
{
    if (name.empty()) name = "default";
    for (size_t i = 0; i < data_->skins.size(); ++i)
        if (data_->skins[i].name == name) {
            skin_ = i;
            return;
        }
    // An unknown name leaves the skin as it was. `second` is true only when the name is new to the
    // set, which limits the log to one line.
    if (!data_->skins.empty() && data_->missed.emplace(name).second)
        logs::warn("skeleton " + data_->name + ": there is no skin " + std::string(name));
}

bool Skeleton::hasAnimation(std::string_view name) const
{
    return data_->findAnimation(name) != nullptr;
}

double Skeleton::duration(std::string_view animation) const
{
    const Animation* found = data_->findAnimation(animation);
    return found ? found->duration : 0;
}

std::string Skeleton::current(int track) const
{
    auto on = tracks_.find(track);
    const Animation* animation = on == tracks_.end() ? nullptr : on->second.current();
    return animation ? animation->name : "";
}

const Animation* Skeleton::find(std::string_view name) const
{
    const Animation* animation = data_->findAnimation(name);
    bool isBroken = data_->bones.empty(); // which was told when it was read
    // The emplace has to stay last in the condition, since it also records the name: only names
    // that are really missing may get there.
    if (!animation && !isBroken && data_->missed.emplace(name).second)
        logs::warn("skeleton " + data_->name + ": there is no animation " + std::string(name));
    return animation;
}

double Skeleton::mix(const Animation* from, const Animation* to) const
{
    for (const Mix& mix : mixes_)
        if (mix.from == from && mix.to == to) return mix.seconds;
    return 0;
}

void Skeleton::changed()
{
    isStale_ = true;
    // update() switches itself off once no track moves, so a change has to switch it on again.
    setUpdating(true);
}

void Skeleton::update(double seconds)
{
    bool isMoving = false;
    for (auto& [number, track] : tracks_) {
        track.advance(seconds * timeScale_, notices_);
        isMoving |= track.isMoving();
    }
    // This has to come before tell(): a listener that plays something switches updating on through
    // changed(), and setting it afterwards would undo that.
    setUpdating(isMoving);
    isStale_ = true;
    pose();
    follow();
    tell();
}

/// Listeners may change anything, also what is left to tell.
void Skeleton::tell()
{
    // Notice and listener are copied, as the call may blank notices further on through play() or
    // replace the very listener that is running.
    for (size_t i = 0; i < notices_.size(); ++i) {
        Track::Notice notice = notices_[i];
        Listener listener = notice.isEnd ? onEnd_ : onEvent_;
        if (notice.name && listener) errors::guard("skeleton", [&] { listener(*notice.name); });
    }
    notices_.clear();
}

void Skeleton::forgetNotices(const Track& track)
{
    // The name is blanked and the entry stays, because tell() may be in the middle of the list and
    // erasing would shift what it has yet to reach.
    for (Track::Notice& notice : notices_)
        if (notice.track == &track) notice.name = nullptr;
}

// --- Pose ---

void Skeleton::pose()
{
    if (!isStale_) return;
    isStale_ = false;
    // Scratch space shared by all skeletons, so that its memory is reused. Nothing in it outlasts
    // the call, but two threads must not pose at once.
    static Pose before, target;
    // Each pose starts afresh from the setup, so a value that no track sets any more returns by
    // itself. The map goes by rising track number, which lets higher tracks override lower ones.
    pose_ = data_->setup;
    for (const auto& [number, track] : tracks_) track.apply(pose_, before, target, data_->bones.size());
    placeBones(*data_, pose_, bones_);
}

/// From the skeleton's space to the node's own.
Transform Skeleton::origin() const
{
    return {1, 0, 0, 1, anchor().x * width(), anchor().y * height()};
}

Transform Skeleton::boneTransform(std::string_view name)
{
    // The tracks may have changed since the last update, and the bones would still be the old
    // ones.
    pose();
    int bone = data_->findBone(name);
    return bone < 0 ? origin() : origin() * bones_[static_cast<size_t>(bone)];
}

std::vector<Rect> Skeleton::pictureBoxes() const
{
    // Local poses leave pose_ untouched. `played` only tells which pictures show now; the bones
    // are placed from the setup pose, so the boxes do not move with the animation.
    Pose pose = data_->setup, played = pose, before, target;
    for (const auto& [number, track] : tracks_) track.apply(played, before, target, data_->bones.size());
    std::vector<Transform> bones;
    placeBones(*data_, pose, bones);
    std::vector<Rect> boxes;
    for (size_t slot = 0; slot < data_->slots.size(); ++slot) {
        const Attachment* picture = shown(static_cast<int>(slot), pose);
        if (!picture) picture = shown(static_cast<int>(slot), played);
        if (!picture || !picture->texture || data_->slots[slot].blend != Canvas::Blend::Normal) continue;
        Vec2 least{INFINITY, INFINITY}, most{-INFINITY, -INFINITY};
        // `pull` runs on from corner to corner, as `ends` holds where each one's pulls stop: ends
        // of 2 and 5 give the first corner pulls 0 and 1, the second 2 to 4. A corner is the
        // weighted sum of where its bones put it: 10 and 20 at weights of 0.5 make 15.
        for (size_t pull = 0; size_t end : picture->ends) {
            Vec2 corner;
            for (; pull < end; ++pull) {
                const Pull& by = picture->pulls[pull];
                corner = corner + bones[static_cast<size_t>(by.bone)] * by.position * by.weight;
            }
            corner = origin() * corner;
            least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
            most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
        }
        boxes.push_back({least.x, least.y, most.x - least.x, most.y - least.y});
    }
    return boxes;
}

// --- Nodes in slots ---

Node* Skeleton::slotNode(std::string_view name)
{
    int slot = data_->findSlot(name);
    if (slot < 0) return nullptr;
    if (Node* known = follower(slot)) return known;
    auto node = std::make_shared<Node>();
    node->setName(name);
    add(node);
    // An entry may be left from a node that was since taken out of the skeleton; follower() no
    // longer accepts it, and the slot must not have two.
    std::erase_if(followers_, [slot](const Follower& old) { return old.slot == slot; });
    followers_.push_back({slot, node});
    // The new node is put in place at once and does not wait for the next frame. follow() needs
    // the bones that pose() fills.
    pose();
    follow();
    return node.get();
}

bool Skeleton::attachToSlot(std::string_view slot, std::shared_ptr<Node> node)
{
    Node* holder = slotNode(slot);
    if (holder) holder->add(std::move(node));
    return holder != nullptr;
}

Node* Skeleton::follower(int slot) const
{
    for (const Follower& follower : followers_)
        if (follower.slot == slot && follower.node && follower.node->parent() == this)
            return follower.node.get();
    return nullptr;
}

bool Skeleton::isFollower(const Node& node) const
{
    return std::any_of(followers_.begin(), followers_.end(),
                       [&](const Follower& follower) { return follower.node.get() == &node; });
}

/// The box may have changed too, so this is done also when nothing moves.
void Skeleton::follow()
{
    for (const Follower& follower : followers_) {
        if (!follower.node) continue;
        auto slot = static_cast<size_t>(follower.slot);
        Transform bone = origin() * bones_[static_cast<size_t>(data_->slots[slot].bone)];
        float length = std::hypot(bone.a, bone.b);
        Node& node = *follower.node;
        node.setPosition(bone.tx, bone.ty);
        node.setRotation(-std::atan2(bone.b, bone.a) * 180 / std::numbers::pi_v<float>);
        // The determinant over the length gives the height's scale with its sign, so a mirrored
        // bone mirrors the node: a = 2, d = -3 and no b or c give -6 / 2 = -3. Shear is lost, as
        // position, rotation and scale cannot express it.
        node.setScale(length, length > 0 ? (bone.a * bone.d - bone.b * bone.c) / length : 0);
        // The fourth colour value is the alpha, from 0 to 1; 0.5 becomes 128.
        node.setOpacity(static_cast<int>(std::lround(pose_.values[data_->colorPlace(slot) + 3] * 255)));
    }
}

// --- Drawing ---

void Skeleton::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    Paint own, forChildren;
    if (!isPainted(inherited, own, forChildren)) return;
    pose();
    follow();
    Transform world = parent * local();
    // Children with a negative z go behind all slots, the others in front. Followers are left out
    // here, since drawSlots() draws them between the pictures.
    auto visitOthers = [&](bool isBehind) {
        for (const auto& child : children())
            if ((child->z() < 0) == isBehind && !isFollower(*child))
                visitChild(*child, canvas, world, forChildren);
    };
    visitOthers(true);
    drawSlots(canvas, world, own, forChildren);
    visitOthers(false);
}

void Skeleton::drawSlots(Canvas& canvas, const Transform& world, const Paint& own, const Paint& forFollowers)
{
    if (!pose_.order) return;
    painter_.begin(canvas, world * origin(), own);
    for (int slot : *pose_.order) {
        auto place = static_cast<size_t>(slot);
        if (const Attachment* attachment = shown(slot, pose_))
            painter_.add(data_->slots[place], *attachment, pose_, &pose_.values[data_->colorPlace(place)],
                         bones_);
        painter_.leave(slot);
        Node* node = followers_.empty() ? nullptr : follower(slot);
        if (!node) continue;
        // What the painter has gathered must reach the canvas before the node does, or pictures of
        // lower slots would cover it.
        painter_.flush();
        visitChild(*node, canvas, world, forFollowers);
    }
    painter_.flush();
}

const Attachment* Skeleton::shown(int slot, const Pose& pose) const
{
    int name = pose.attachments[static_cast<size_t>(slot)];
    if (name == Pose::kNone) return nullptr;
    // The chosen skin comes first, then skin 0 for what it lacks.
    for (size_t skin : {skin_, size_t{0}}) {
        const auto& attachments = data_->skins[skin].attachments;
        auto found = attachments.find({slot, name});
        if (found != attachments.end()) return &found->second;
    }
    return nullptr;
}

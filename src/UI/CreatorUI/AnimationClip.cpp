/*
 * Turns clip records into tracks of timed keys and events, and applies a track to a node at a
 * given moment. load() answers from a shared cache and on a miss goes through read(), which clamps
 * the numbers and passes each table of properties to readCurves(). Track::show() relies on what
 * readCurves() leaves behind: a track has at least one key, and its keys are sorted by time.
 */
#include "src/UI/CreatorUI/AnimationClip.h"

#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Common/DataFile.h"

#include <unordered_map>

namespace {

constexpr double kLongest = 3600; // seconds; a clip that says more is broken

struct Cache {
    std::unordered_map<std::string, std::shared_ptr<const AnimationClip>> clips;
};

auto& cache()
{
    return Singles::get<Cache>().clips;
}

// Four entries are the two control points of a bezier as x1, y1, x2, y2; anything else is taken as
// a curve's name, and a missing or unknown name gives linear.
ease::Curve readCurve(const Value& curve)
{
    if (curve.length() == 4) {
        // The x values stay within 0 to 1 so that the curve never runs backwards in time; the y
        // values may leave that range and overshoot.
        auto within = [](double x) { return std::clamp(x, 0.0, 1.0); };
        return ease::bezier(within(curve[1].number()), curve[2].number(), within(curve[3].number()),
                            curve[4].number());
    }
    auto named = ease::named(curve.text("linear"));
    return named ? named : ease::linear;
}

// The properties that can be animated, by their names in the record. readCurves() skips a name
// that is not listed here.
const struct {
    std::string_view name;
    AnimationClip::Property property;
} properties[] = {
    {"position", AnimationClip::Property::Position}, {"y", AnimationClip::Property::Y},
    {"scale", AnimationClip::Property::Scale},       {"scaleX", AnimationClip::Property::ScaleX},
    {"opacity", AnimationClip::Property::Opacity},   {"active", AnimationClip::Property::Active},
    {"string", AnimationClip::Property::Text},
};

// Brings every kind of value to two floats, the second being 0 where one number is enough. Text
// falls into the default case too, but show() then uses the key's text and not this number.
std::array<float, 2> readValue(AnimationClip::Property property, const Value& value)
{
    using Property = AnimationClip::Property;
    switch (property) {
    case Property::Position:
        return {dataFile::length(value[1]), dataFile::length(value[2])};
    case Property::Scale:
        return {dataFile::length(value["x"]), dataFile::length(value["y"])};
    case Property::Active:
        return {value.boolean() ? 1.0f : 0.0f, 0};
    default:
        return {dataFile::length(value), 0};
    }
}

void readCurves(const std::string& path, const Value& curves, std::vector<AnimationClip::Track>& tracks)
{
    for (const auto& [name, keys] : curves.fields()) {
        auto known = std::find_if(std::begin(properties), std::end(properties),
                                  [&, text = name.text()](const auto& entry) { return entry.name == text; });
        // show() reads a key without checking that there is one, so a property without keys must
        // not become a track.
        if (known == std::end(properties) || keys.length() == 0) continue;
        AnimationClip::Track track{path, known->property, {}};
        for (const Value& key : keys.list())
            track.keys.push_back({std::clamp(key["frame"].number(), 0.0, kLongest),
                                  readValue(known->property, key["value"]), key["value"].text(),
                                  readCurve(key["curve"])});
        // Keys of the same time keep their order in the record, and show() then takes the last of
        // them.
        std::stable_sort(track.keys.begin(), track.keys.end(),
                         [](const auto& a, const auto& b) { return a.time < b.time; });
        tracks.push_back(std::move(track));
    }
}

} // namespace

AnimationClip AnimationClip::read(const Value& record)
{
    AnimationClip clip;
    clip.name = record["_name"].text();
    clip.duration = std::clamp(record["_duration"].number(), 0.0, kLongest);
    // A missing speed counts as 1; zero and negative ones become 0.01, so the speed is always
    // positive.
    clip.speed = std::clamp(record["speed"].number(1), 0.01, 100.0);
    // Only mode 2 repeats, and only with a length above zero, as a clip of no length has nothing
    // to go round.
    clip.repeats = record["wrapMode"].integer(1) == 2 && clip.duration > 0;
    readCurves("", record["curveData"]["props"], clip.tracks);
    for (const auto& [path, curves] : record["curveData"]["paths"].fields()) {
        // A path such as "root/title" becomes "root.title", the dotted form that tracks hold.
        std::string dotted = replaceAll(path.toText(), "/", ".");
        readCurves(dotted, curves["props"], clip.tracks);
        // The component's name is not used: its properties become tracks of the same node path,
        // beside those from `props`.
        for (const auto& [component, properties_] : curves["comps"].fields())
            readCurves(dotted, properties_, clip.tracks);
    }
    // Events without a name are dropped, and late ones are pulled to the end: one at 2.5 in a clip
    // of 2 seconds gets the time 2.
    for (const Value& event : record["events"].list())
        if (std::string name = event["func"].text(); !name.empty())
            clip.events.push_back({std::clamp(event["frame"].number(), 0.0, clip.duration), name});
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return clip;
}

std::shared_ptr<const AnimationClip> AnimationClip::load(std::string_view path)
{
    // The reference points into the map, where a missing path gets an empty slot. If reading
    // throws, the slot stays empty and the next call tries again.
    auto& clip = cache()[std::string(path)];
    if (clip) return clip;
    auto fresh = std::make_shared<AnimationClip>(read(dataFile::read("clip", path)));
    // The last part of the path replaces the record's own name. Without a slash, npos + 1 is 0 and
    // the whole path is the name.
    fresh->name = path.substr(path.rfind('/') + 1);
    return clip = fresh;
}

// Whoever still holds a clip keeps it alive and unchanged; only later calls of load() read anew.
void AnimationClip::forgetAll()
{
    cache().clear();
}

void AnimationClip::Track::show(Node& node, double time) const
{
    // Finds the first key later than `time`. The small addition lets a time that rounding left
    // just short of a key count as having reached it.
    auto after = std::upper_bound(keys.begin(), keys.end(), time + 1e-6,
                                  [](double t, const Key& key) { return t < key.time; });
    // Before the first key its value already holds, and after the last key the last value stays.
    const Key& from = after == keys.begin() ? *after : *std::prev(after);
    std::array<float, 2> value = from.value;
    bool steps = property == Property::Active || property == Property::Text;
    // Only between two keys is there something to blend. `after` is strictly later than `from`, so
    // the division is never by zero. With x 10 at 0 s and 30 at 2 s, a linear curve at 0.5 s gives
    // 0.25 and x 15.
    if (!steps && after != keys.begin() && after != keys.end()) {
        auto e = static_cast<float>(from.curve((time - from.time) / (after->time - from.time)));
        for (size_t i = 0; i < 2; ++i) value[i] += (after->value[i] - value[i]) * e;
    }
    switch (property) {
    case Property::Position:
        node.setPosition(value[0], value[1]);
        break;
    case Property::Y:
        // The other axis is read back from the node, so a track for y leaves x as it is.
        node.setPosition(node.x(), value[0]);
        break;
    case Property::Scale:
        node.setScale(value[0], value[1]);
        break;
    case Property::ScaleX:
        node.setScale(value[0], node.scale().y);
        break;
    case Property::Opacity:
        node.setOpacity(static_cast<int>(value[0] + 0.5f));
        break;
    case Property::Active:
        node.setVisible(value[0] != 0);
        break;
    case Property::Text:
        if (auto* label = dynamic_cast<Label*>(&node)) label->setText(from.text);
    }
}

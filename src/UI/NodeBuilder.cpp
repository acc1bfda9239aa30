/*
 * Builds a tree of nodes from the records of a layout, depth first. For each record, build picks a
 * maker by type, place sets the properties that all kinds share, and then the children and the
 * controllers follow. Controllers are only attached and collected on the way; finish starts them
 * once the whole tree stands, so that they can find any node in it. Fields that a record lacks
 * mostly fall back to defaults, and an unknown type becomes a plain node with a warning.
 */
#include "src/UI/NodeBuilder.h"

#include "engine/core/Log.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/MotionStreak.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/EditBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/PageView.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/DataFile.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace {

// Limits the recursion of build and addChildren. The root adds its children at depth 0, so 60
// levels below it are built, and the nodes of the last one get no children.
constexpr int kDeepest = 60;

using dataFile::color;
using dataFile::length;
using dataFile::rect;
using dataFile::size;

/// A sheet's frame or a file, as the record names it.
std::string picture(const Value& record, std::string_view suffix = "")
{
    // A frame wins over a texture, and "#" marks it as one. With the suffix "_down", the fields
    // read are frame_down and then texture_down.
    std::string frame = record["frame" + std::string(suffix)].text();
    return frame.empty() ? record["texture" + std::string(suffix)].text() : "#" + frame;
}

std::shared_ptr<Node> makeNode(const Value&)
{
    return std::make_shared<Node>();
}

std::shared_ptr<Node> makeSprite(const Value& record)
{
    return std::make_shared<Sprite>(picture(record));
}

std::shared_ptr<Node> makeNineSlice(const Value& record)
{
    return std::make_shared<NineSlice>(picture(record), rect(record["cap_insets"]));
}

std::shared_ptr<Node> makeSpriteBar(const Value& record)
{
    return std::make_shared<SpriteBar>(picture(record), rect(record["cap_insets"]));
}

std::shared_ptr<Node> makeProgressBar(const Value& record)
{
    Value settings = record["progressBar"];
    // The picture's fields stand in the settings here, not in the record itself as for a sprite.
    auto bar = std::make_shared<ProgressBar>(picture(settings));
    bar->setBar(dataFile::point(settings["mid"]), dataFile::point(settings["changeRate"], {1, 0}));
    bar->setPercentage(length(settings["percentage"], 100));
    return bar;
}

std::shared_ptr<Node> makeButton(const Value& record)
{
    auto button = std::make_shared<Button>();
    if (record["cap_insets"].exists()) button->setInsets(rect(record["cap_insets"]));
    button->setPictures(picture(record, "_normal"), picture(record, "_down"), picture(record, "_disable"));
    button->setPressedScale(length(record["button_scale"], 1.1f));
    return button;
}

std::shared_ptr<Node> makeLabel(const Value& record)
{
    // A missing size gives 22, while a size of 0 becomes 1 and one of 1000 becomes 400.
    auto label = std::make_shared<Label>(record["font_name"].text(),
                                         std::clamp(length(record["font_size"], 22), 1.0f, 400.0f));
    if (float height = length(record["lineHeight"]); height > 0) label->setLineHeight(height);
    int64_t across = record["horizontal_align"].integer(), down = record["vertical_align"].integer();
    label->setAlign(across == 0   ? HAlign::Left
                    : across == 2 ? HAlign::Right
                                  : HAlign::Center,
                    down == 0   ? VAlign::Top
                    : down == 2 ? VAlign::Bottom
                                : VAlign::Center);
    int64_t overflow = record["overflow"].integer();
    label->setOverflow(overflow == 1 ? Overflow::Cut : overflow == 3 ? Overflow::Grow : Overflow::Free);
    Size box = size(record["label_size"]);
    label->setBox(box);
    // Modes 1 and 3 have their own way with a text that is too long. Any other number leaves the
    // text free, so shrinking is what keeps it within the box.
    if (overflow != 1 && overflow != 3) label->shrinkToWidth(box.width);
    if (float width = length(record["stroke_size"]); width > 0)
        label->setOutline(color(record["stroke_color"], {0, 0, 0}), std::min(width, 20.0f));
    label->setText(record["text"].toText());
    return label;
}

std::shared_ptr<Node> makeSkeleton(const Value& record)
{
    Value settings = record["spine"];
    auto skeleton = std::make_shared<Skeleton>(settings["name"].text());
    if (std::string skin = settings["defaultSkin"].text(); !skin.empty()) skeleton->setSkin(skin);
    skeleton->setTimeScale(length(settings["timeScale"], 1));
    std::string animation = settings["animation"].text();
    if (!animation.empty()) skeleton->play(animation, settings["isLoop"].boolean());
    return skeleton;
}

std::shared_ptr<Node> makeParticles(const Value& record)
{
    Value settings = record["particle"];
    auto particles = std::make_shared<Particles>(settings["path"].text(), settings["texture"].text());
    // The flag may stand in either place. Without it, the particles stay as their file and texture
    // made them, and the settings below are not read.
    if (record["isCreatorParticles"].boolean() || settings["isCreatorParticles"].boolean()) {
        particles->setTotal(static_cast<int>(settings["totalParticles"].integer(50)));
        particles->setLife(length(settings["life"], 1));
        particles->setEmissionRate(length(settings["emissionRate"], 50));
        particles->setPositionType(static_cast<int>(settings["positionType"].integer()));
    }
    if (!settings["playOnLoad"].boolean(true)) particles->stopEmitting();
    return particles;
}

std::shared_ptr<Node> makeStreak(const Value& record)
{
    Value settings = record["motionStreak"];
    return std::make_shared<MotionStreak>(length(settings["fadeTime"], 0.3f), length(settings["minSeg"], 1),
                                          length(settings["stroke"], 38), color(settings["color"]),
                                          settings["texture"].text());
}

std::shared_ptr<Node> makeClip(const Value& record)
{
    Value settings = record["clipNode"];
    auto clip = std::make_shared<ClipNode>();
    // Any type but 2 cuts to the node's box, so an unknown one still clips.
    if (settings["type"].integer() == 2)
        clip->clipToPicture(picture(settings), length(settings["alphaThreshold"], 0.9f));
    else
        clip->clipToBox();
    clip->setInverted(settings["inverted"].boolean());
    return clip;
}

std::shared_ptr<Node> makeScrollView(const Value& record)
{
    Value settings = record["scrollView"];
    // Only 2 is horizontal; a missing direction counts as 1 and so as vertical.
    bool across = settings["direction"].integer(1) == 2;
    auto view =
        std::make_shared<ListView>(across ? ScrollView::Axis::Horizontal : ScrollView::Axis::Vertical);
    // Here content_size is the size of the window, and viewSize further down that of the area that
    // scrolls within it.
    view->setSize(size(record["content_size"]));
    view->setElastic(settings["elastic"].boolean(true));
    view->setInertia(settings["inertia"].boolean(true));
    view->setContentSize(size(settings["viewSize"]));
    return view;
}

std::shared_ptr<Node> makePageView(const Value& record)
{
    auto view = std::make_shared<PageView>();
    view->setSize(size(record["content_size"]));
    view->setInertia(record["pageView"]["inertia"].boolean(true));
    return view;
}

std::shared_ptr<Node> makeEditBox(const Value& record)
{
    Value settings = record["editBox"], text = settings["label"], placeholder = settings["placeholderLabel"];
    auto box = std::make_shared<EditBox>(text["font_name"].text(),
                                         std::clamp(length(text["font_size"], 28), 1.0f, 400.0f));
    box->label().setColor(color(text["color"]));
    box->setPlaceholder(settings["placeholder"].text());
    box->placeholder().setColor(color(placeholder["color"], {160, 160, 160}));
    // Clamped before the cast, since a negative number would turn into a huge size_t. So -1 allows
    // 1 character, and a missing length 500.
    box->setMostCharacters(
        static_cast<size_t>(std::clamp<int64_t>(settings["maxLength"].integer(500), 1, 10000)));
    box->setManyLines(true);
    box->setText(settings["string"].text());
    return box;
}

// MRNode must stay the first entry, because build falls back to it for an unknown type. Both font
// types share makeLabel, so a change there affects both.
const struct {
    std::string_view type;
    std::shared_ptr<Node> (*make)(const Value&);
} makers[] = {
    {"MRNode", makeNode},
    {"MRSprite", makeSprite},
    {"MRScale9Sprite", makeNineSlice},
    {"MRSpriteBar", makeSpriteBar},
    {"MRProgressBar", makeProgressBar},
    {"MRButton", makeButton},
    {"MRTTFFont", makeLabel},
    {"MRBMFont", makeLabel},
    {"MRSpine", makeSkeleton},
    {"MRParticle", makeParticles},
    {"MRMotionStreak", makeStreak},
    {"MRClipNode", makeClip},
    {"MRScrollView", makeScrollView},
    {"MRPageView", makePageView},
    {"MREditBox", makeEditBox},
};

// Runs after the maker, so what is set here wins over what the maker chose.
void place(Node& node, const Value& record)
{
    node.setName(record["name"].toText());
    // Labels are left out because makeLabel has already given them their box from label_size.
    if (record["content_size"].exists() && !dynamic_cast<Label*>(&node))
        node.setSize(size(record["content_size"]));
    // Without an anchor in the record, the node keeps the one that its kind starts with. The
    // colour below is treated in the same way.
    if (record["anchor"].exists()) {
        Vec2 anchor = dataFile::point(record["anchor"], {0.5f, 0.5f});
        node.setAnchor(anchor.x, anchor.y);
    }
    node.setPosition(dataFile::point(record["position"]));
    Vec2 scale = dataFile::point(record["scale"], {1, 1});
    node.setScale(scale.x, scale.y);
    node.setRotation(length(record["rotation"]));
    node.setOpacity(static_cast<int>(record["opacity"].integer(255)));
    if (record["color"].exists()) node.setColor(color(record["color"]));
    node.setVisible(record["visible"].boolean(true));
}

} // namespace

std::shared_ptr<Node> NodeBuilder::build(const Value& record)
{
    std::string type = record["type"].text();
    auto maker = std::find_if(std::begin(makers), std::end(makers),
                              [&type](const auto& entry) { return entry.type == type; });
    if (maker == std::end(makers)) {
        logs::warn("layout " + layout_ + ": node " + record["name"].toText("?") + " has the unknown type \"" +
                   type + "\"");
        // The plain node still takes its name, place and children from the record, so the rest of
        // the layout stays usable.
        maker = std::begin(makers);
    }
    auto node = maker->make(record);
    place(*node, record);
    addChildren(*node, record);
    // Done after the children, whose controllers therefore stand earlier in controllers_ and are
    // started before those of their parent.
    attachControllers(*node, record["controllerList"]);
    return node;
}

void NodeBuilder::addChildren(Node& node, const Value& record)
{
    if (depth_ >= kDeepest) {
        logs::warn("layout " + layout_ + ": the nodes below " + node.name() + " lie too deep");
        return;
    }
    ++depth_;
    auto* scroll = dynamic_cast<ScrollView*>(&node);
    // The children of a scroll view belong in its content, or they would not move with it.
    Node& holder = scroll ? scroll->content() : node;
    for (const Value& child : record["children"].list()) holder.add(build(child));
    // A page view may have pages besides its ordinary children. They are built before depth_ goes
    // down again, so nested pages count towards the limit too.
    if (auto* pages = dynamic_cast<PageView*>(&node))
        for (const Value& page : record["pageView"]["children"].list()) pages->addPage(build(page));
    --depth_;
}

void NodeBuilder::attachControllers(Node& node, const Value& list)
{
    for (const Value& entry : list.list()) {
        // An entry is either a table with a name and perhaps a config, or the bare name.
        std::string module = entry.isTable() ? entry["name"].text() : entry.text();
        // "ui/Foo" gives "Foo". Without a slash, rfind returns npos, and adding 1 wraps it to 0,
        // which keeps the whole name. The view points into module, so module must outlive it.
        std::string_view shortName = std::string_view(module).substr(module.rfind('/') + 1);
        // An editor may list a controller twice, once with its settings and once bare: it is one.
        MRControllerBase* same = getController(node, shortName);
        if (same && !entry["config"].exists()) continue;
        if (same) {
            // Merged field by field, the later entry winning: {a: 1, b: 2} followed by {b: 3}
            // gives {a: 1, b: 3}.
            for (const auto& [key, value] : entry["config"].fields()) same->getConfig().set(key, value);
            continue;
        }
        // The controller gets its own copy, so that a merge as above does not write into the
        // layout's record.
        auto& controller = addController(node, module, entry["config"].deepCopy());
        controllers_.push_back(Handle<MRControllerBase>(controller));
    }
}

void NodeBuilder::finish(Node& container, const Value& controllers)
{
    // Attached before the loop, so that the layout's own controllers are started as well, after
    // those of the nodes.
    attachControllers(container, controllers);
    for (auto& controller : controllers_)
        if (controller) errors::guard("layout controller", [&] { controller->initUI(); });
}

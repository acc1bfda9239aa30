/*
 * Draws a dark strip at the top left of the current scene, listing the downloads that the queue is
 * running. Showing builds the node and fills it through updateDebugText(), which calls
 * showDebugText() again when the node went away with its scene. So isShown_ holds the wish to see
 * the list and outlives node_, which is just the present drawing.
 */
#include "src/Controllers/Download/DownloadOverlay.h"

#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/Config/Config.h"

#include <set>

namespace {
constexpr int kAboveAll = 10000;
constexpr float kMargin = 8;
} // namespace

void DownloadOverlay::showDebugText()
{
    Scene* scene = Stage::shared().scene();
    if (!Config::appDebugMode || !scene) return;
    // Has to come before isShown_ is set, since hiding clears it. It also keeps a second call from
    // stacking two strips.
    hideDebugText();
    isShown_ = true;
    auto node = std::make_shared<Node>();
    node->setName("debug_node");
    node->setPosition(0, Screen::height());
    auto& strip = node->add(std::make_shared<ColorLayer>(Color{0, 0, 0}, Size{Screen::width(), 0}, 150));
    strip.setName("strip");
    strip.setAnchor(0, 1);
    auto& label = node->add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 12));
    label.setName("label");
    label.setAnchor(0, 1);
    label.setPosition(kMargin, 0);
    node_ = scene->add(node, kAboveAll);
    updateDebugText();
}

void DownloadOverlay::hideDebugText()
{
    if (node_) node_->removeFromParent();
    isShown_ = false;
}

std::string DownloadOverlay::text() const
{
    // The set sorts and drops repeats: running tasks of priorities 3, 1, 3 give a heading for 1,
    // then one for 3 with both its tasks.
    std::set<DOWNLOAD_PRIORITY> priorities;
    for (const auto& task : queue_.loading()) priorities.insert(task->priority);
    std::vector<std::string> lines;
    for (DOWNLOAD_PRIORITY priority : priorities) {
        lines.push_back(format("priority:%d", static_cast<int>(priority)));
        for (const auto& task : queue_.loading())
            if (task->priority == priority)
                lines.push_back(
                    format("down_type:%d key:%s", static_cast<int>(task->res.type), task->res.key.c_str()));
    }
    return join(lines, "\n");
}

void DownloadOverlay::updateDebugText()
{
    if (!isShown_) return;
    if (!node_) return showDebugText(); // its scene is gone
    auto& label = node_->need<Label>("label");
    label.setText(text());
    node_->need("strip").setSize({Screen::width(), label.textSize().height + 5});
}

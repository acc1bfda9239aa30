/*
 * Opens one popup, dialog, registered class or bare layout in a scene of its own, and can play a
 * clip or spin a board in it. start() loads the modules before it calls open(); savePicture()
 * wraps start() in a client with a virtual clock, runs frames up to the wanted time and saves the
 * result.
 */
#include "tools/show/Show.h"

#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/StartList.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/show/SpinShow.h"

namespace {

/// The first node that has this clip plays it.
bool play(Node& node, const std::string& clip)
{
    // Depth first, a node before its children; the search ends at the first match, so later nodes
    // with the same clip stay still.
    auto* animation = node.component<Animation>();
    if (animation && animation->has(clip)) {
        animation->play(clip);
        return true;
    }
    for (const auto& child : node.children())
        if (play(*child, clip)) return true;
    return false;
}

/// As the game opens it. False when there is no dialog of this name.
bool openDialog(const std::string& name, const std::string& data)
{
    Value values = json::parseRelaxed(data).value;
    auto& popups = PopupController::getInstance();
    // A configured popup key takes precedence over a dialog class registered under the same name.
    if (popups.getPopupDialogConfig(name)) {
        popups.popupDialogDirectly(name, values);
        return true;
    }
    auto dialog = ClassRegistry::create<CreatorNode>(name, values);
    if (dialog) dialog->show();
    return dialog != nullptr;
}

// The constant exists so that its initializer adds the step at program start.
const bool showStep = [] {
    Scenario::addStep("show", "show LAYOUT: in place of the running scene",
                      [](Scenario&, Scenario::Line& line) { Show::open({.layout = line.word()}); });
    return true;
}();

} // namespace

void Show::open(const Options& options)
{
    auto scene = std::make_shared<Scene>("show");
    Stage::shared().runScene(scene);
    // When a dialog opens, the clip and board options are not looked at.
    if (openDialog(options.layout, options.data)) return;
    auto screen = ClassRegistry::create<Node>(options.layout);
    auto& ui = scene->add(screen ? screen : CreatorUITools::getInstance().createUi(options.layout));
    ui.setPosition(Screen::center());
    if (!options.clip.empty()) play(ui, options.clip);
    // "theme_resource/a/ui/main" gives "theme_resource/a". Without "/ui/" the whole name remains.
    std::string theme = options.layout.substr(0, options.layout.rfind("/ui/"));
    if (!options.board.empty()) SpinShow::start(ui, theme, options.board);
}

void Show::start(const Options& options)
{
    for (const auto& module : startList()) module.load();
    open(options);
}

bool Show::savePicture(const Options& options)
{
    // Clock and random seed are fixed before the client exists, so that its start already runs on
    // them.
    Clock::useVirtual(1767225600);
    Random::seed(1);
    Client client({Files::temporaryFolder("show"), options.width, options.height, true});
    if (!client.window()) return false;
    start(options);
    // frame() has to advance the clock, or this would not end. With at = 2 the limit is 1.999, so
    // rounding in the sum of 120 steps cannot add another frame; at = 0 still gets one.
    for (double end = Clock::now() + std::max(options.at, 1 / 60.0) - 0.001; Clock::now() < end;)
        client.frame(1 / 60.0);
    return client.savePicture(options.picture);
}

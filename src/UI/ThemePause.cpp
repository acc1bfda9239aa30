/*
 * Stops and restarts the scene beneath dialogs and covers by walking its node tree. Two flags in
 * the running theme say who holds it, the theme itself or something else: pauseTheme() sets one,
 * resumeTheme() clears one, and the scene, its sounds and its music go on only when the theme is
 * no longer paused. Marks on the nodes make exceptions to the walk.
 */
#include "src/UI/ThemePause.h"

#include "engine/widgets/ScrollView.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioControl.h"
#include "src/Ports/Sidebar.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/PopupMusic.h"

namespace {

constexpr int kThemesInARow = 500; // ids repeat their last digits after so many

bool isScrollView(const Node& node)
{
    return dynamic_cast<const ScrollView*>(&node) || node.marks()["isScrollView"];
}

/// The mark that says who holds the theme.
bool& holder(RunningTheme& theme, std::initializer_list<int> ids)
{
    // Theme 1507 has the own number 7: ids {7} choose pauseFromTheme, while {8} or an empty list
    // choose pauseFromOther.
    int own = theme.getThemeId() % kThemesInARow;
    bool isItself = std::find(ids.begin(), ids.end(), own) != ids.end();
    return isItself ? theme.pauseFromTheme : theme.pauseFromOther;
}

std::shared_ptr<Node> sidebar()
{
    return Ports::Sidebar::getSideBarNode().lock();
}

/// Whether nobody holds it any more.
bool letGo(RunningTheme& theme, std::initializer_list<int> ids)
{
    bool& held = holder(theme, ids);
    held = false;
    if (&held == &theme.pauseFromOther) {
        if (theme.pauseFromTheme) theme.resumeSocialFromPause();
        theme.delayJudgePlaySocial();
    }
    return !theme.isPaused();
}

} // namespace

void ThemePause::pauseAllActionsOnNode(Node& node)
{
    // A scroll view is not paused itself and its marks are not read here, but its children are
    // visited.
    if (!isScrollView(node)) {
        Value marks = node.marks();
        // Either of these marks spares the node with all beneath it; isThisNodeForbidPause spares
        // the node alone.
        if (marks["isHiding"] || marks["isForbidPause"]) return;
        if (!marks["isThisNodeForbidPause"]) node.pause();
    }
    for (const auto& child : node.children())
        if (!OnScreen::isAboveGame(*child)) pauseAllActionsOnNode(*child);
}

void ThemePause::resumeAllActionsOnNode(Node& node)
{
    if (!isScrollView(node)) {
        // Leaves out the whole branch. The marks against pausing are not looked at here, so the
        // walk also reaches nodes that were passed by when pausing.
        if (node.marks()["isForbidResume"]) return;
        node.resume();
    }
    for (const auto& child : node.children()) resumeAllActionsOnNode(*child);
}

void ThemePause::pauseTheme(std::initializer_list<int> ids)
{
    if (auto theme = RunningTheme::get()) {
        holder(*theme, ids) = true;
        pauseAllActionsOnNode(*Stage::shared().scene());
        AudioControl::getInstance().pauseAllEffects();
        EventCenter::pushEvent(EVENTNAMES::THEME::PAUSE_THEME);
    }
    // Outside the check above, so the sidebar is held even where no theme runs.
    if (auto node = sidebar()) pauseAllActionsOnNode(*node);
}

void ThemePause::resumeTheme(std::initializer_list<int> ids)
{
    auto theme = RunningTheme::get();
    // Nothing has changed yet at this point: the flag stays set, and the sidebar stays still until
    // a later call gets through.
    if (theme && theme->isEnterThemePauseLocked()) return;
    if (auto node = sidebar()) resumeAllActionsOnNode(*node);
    if (theme) {
        if (!letGo(*theme, ids)) return;
        resumeAllActionsOnNode(*Stage::shared().scene());
        if (AudioControl::isMusicMute())
            Sound::shared().stopPausedEffects();
        else
            AudioControl::getInstance().resumeAllEffects();
        EventCenter::pushEvent(EVENTNAMES::THEME::RESUME_THEME);
        // Does nothing unless the end of a popup has left the theme's music waiting.
        PopupMusic::resumeThemeMusic(theme->isSpinOrFeatureState());
    }
}

/*
 * Switches the main screen between its category pages and keeps the tab bar, the background and
 * the red counts in step. changePage() is the one way to another page: it builds the page if
 * needed, sets curIndex and hides the rest. Lists and the slots page share one map, and listOf()
 * and slots() tell them apart. The red counts are read from the controller at each update.
 */
#include "src/Systems/Achievement/Main/AchievementTabs.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Rehearsal.h"
#include "engine/text/Label.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/Achievement/Base/Common_Page.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/Systems/Achievement/Slots/SlotsPage.h"

namespace {

std::shared_ptr<Node> makeAchievementPage(AchievementCategory tab)
{
    constexpr float kPageHeight = 1040;
    if (tab == AchievementCategory::Slots) return std::make_shared<SlotsPage>();
    return std::make_shared<Common_Page>(tab, kPageHeight);
}

} // namespace

AchievementTabs::AchievementTabs(Node& screen)
    : footer_node(screen.need("footer_node")), page_node(screen.need("page_node")),
      planet_(screen.need("bg_node.idle_down.center_of_circle"))
{
    for (AchievementCategory tab : kAchievementCategories) {
        auto& button = footer_node.need<Button>(format("btn_page%d", static_cast<int>(tab)));
        button.setPressedNode(itemOf(tab));
        button.onClick([this, tab] { onClickPage(tab); });
    }
    planet_.need("ring_1").run(forever(rotateBy(60, 360)));
    planet_.need("ring_2").run(forever(rotateBy(90, -360)));
    // This only paints the tab. curIndex stays empty, so the first choice of Career still goes
    // through changePage() and builds the page.
    markTab(AchievementCategory::Career);
    updateAllRedPoint();
}

Node& AchievementTabs::itemOf(AchievementCategory tab) const
{
    return footer_node.need(format("node_%d", static_cast<int>(tab)));
}

Common_Page* AchievementTabs::listOf(AchievementCategory tab) const
{
    // The cast also gives null for the slots page, which is no Common_Page.
    return achieveList.contains(tab) ? dynamic_cast<Common_Page*>(achieveList.at(tab)) : nullptr;
}

SlotsPage* AchievementTabs::slots() const
{
    // at() and the cast rely on changePage(), which builds a page before it makes it current.
    return curIndex == AchievementCategory::Slots ? static_cast<SlotsPage*>(achieveList.at(*curIndex))
                                                  : nullptr;
}

Node* AchievementTabs::firstCareerRow() const
{
    Common_Page* career = listOf(AchievementCategory::Career);
    return career ? career->rowAt(1) : nullptr;
}

void AchievementTabs::showStartTab(std::optional<OpenKey> key)
{
    // The order of kAchievementCategories decides which tab wins if several have something to
    // collect.
    auto red = std::ranges::find_if(kAchievementCategories, [](AchievementCategory tab) {
        return AchievementController::getInstance().getPageRedCount(tab) > 0;
    });
    changePage(key                                   ? key->id.category
               : red != kAchievementCategories.end() ? *red
                                                     : AchievementCategory::Career);
    // changePage() has set curIndex by now, so this asks about the tab just opened. A list that is
    // opened without a key stays as it is.
    if (SlotsPage* page = slots())
        page->autoTriggerSlotsThemeClick(key ? key->id.index : page->findFirstRedThemeId());
    else if (key)
        listOf(*curIndex)->updateView(key->id.index);
}

void AchievementTabs::onClickPage(AchievementCategory tab)
{
    // A second tap on the Slots tab moves on to the next theme with a reward; on the other tabs it
    // does nothing.
    if (tab != curIndex) return changePage(tab);
    if (SlotsPage* page = slots()) page->autoTriggerSlotsThemeClick(page->findNextRedThemeId());
}

void AchievementTabs::changePage(AchievementCategory tab)
{
    // Leaving the slots page records whether the theme on view has nothing left to claim. If so,
    // the return goes to the first theme with a reward; otherwise the same theme is still there.
    if (SlotsPage* left = slots())
        slotsReenterPreferFirstRed =
            left->shownThemeId() > 0 && !left->themeHasClaimableReward(left->shownThemeId());
    // This must come before the build, so that it reaches only a list that was already there.
    if (Common_Page* list = listOf(tab)) list->onEnable();
    if (!achieveList.contains(tab)) buildPage(tab);
    curIndex = tab;
    markTab(tab);
    for (auto [category, page] : achieveList) page->setVisible(category == tab);
    // The flag is tested only once the slots page is current, so it survives visits to other tabs
    // in between.
    if (SlotsPage* page = slots(); page && std::exchange(slotsReenterPreferFirstRed, false))
        page->autoTriggerSlotsThemeClick(page->findFirstRedThemeId());
}

void AchievementTabs::buildPage(AchievementCategory tab)
{
    achieveList[tab] = &page_node.add(makeAchievementPage(tab));
    // A fade still running for an earlier page would raise the opacity that is set to 0 next.
    page_node.stopAll();
    page_node.setOpacity(0);
    Rehearsal::of(page_node, [this] { page_node.run(fadeIn(0.2)); });
}

void AchievementTabs::markTab(AchievementCategory tab)
{
    for (AchievementCategory other : kAchievementCategories) {
        itemOf(other).need("enable").setVisible(other == tab);
        itemOf(other).need("disable").setVisible(other != tab);
    }
    auto paint = [this](const char* sprite, int frame) {
        planet_.need<Sprite>(sprite).setPicture(
            "#" + MainScreenArt::file(format("textures/main_bg/main_bg_%d.png", frame)));
    };
    // Each tab has two pictures: tab 1 uses 2 for the rings and 1 for the halo, tab 3 uses 6 and
    // 5.
    for (const char* ring : {"ring_1.sprt_14", "ring_2.sprt_14"}) paint(ring, 2 * static_cast<int>(tab));
    paint("halo", 2 * static_cast<int>(tab) - 1);
}

void AchievementTabs::updateAllRedPoint()
{
    for (AchievementCategory tab : kAchievementCategories) {
        int count = AchievementController::getInstance().getPageRedCount(tab);
        Node& badge = itemOf(tab).need("red_point_node");
        badge.setVisible(count > 0);
        badge.need<Label>("num").setText(std::to_string(count));
        badge.need("num").setScale(count >= 10 ? 0.91f : 1);
    }
}

void AchievementTabs::refresh()
{
    // Hidden pages are refreshed too, since changePage() does not call this. In this loop a null
    // list can only mean the slots page, as the page itself is in the map.
    for (auto [tab, page] : achieveList)
        if (Common_Page* list = listOf(tab))
            list->updateView();
        else
            static_cast<SlotsPage*>(page)->refreshView();
    updateAllRedPoint();
}

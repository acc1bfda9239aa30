#include "src/Themes/GrimvaleOlder/Grimvale_MainView.h"

#include "src/Event/EventCenter.h"
#include "src/Themes/GrimvaleOlder/ThemeEvent.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

namespace {

const ThemeHost& host()
{
    return ThemeHost::getInstance();
}

} // namespace

Grimvale_MainView::Grimvale_MainView()
    : teaser(host()), notify(host()), counters(addScenery<CounterPanels>()), grand(addScenery<GrandPanel>()),
      tips_(addScenery<TipBanners>()), frame_(addScenery<ReelFrame>()), wolves_(addScenery<Characters>()),
      feather_(addScenery<BoardFeather>()),
      forest_(host(), host().scene().need<Sprite>("theme_bg.free"), "free_bg"), howl_(host())
{
}

double Grimvale_MainView::setFreeSceneShowState(bool isAnimation, int fg_type, const Value& free_game)
{
    counters->setFreeSceneShowState(isAnimation);
    tips_->setFreeSceneShowState(isAnimation, free_game);
    frame_->setFreeSceneShowState(isAnimation, fg_type);
    forest_.setFreeSceneShowState(isAnimation, fg_type);
    wolves_->setFreeSceneShowState(isAnimation);
    return kIntoFreeGames;
}

double Grimvale_MainView::setFreeSceneHideState()
{
    counters->setFreeSceneHideState();
    tips_->setFreeSceneHideState();
    frame_->setFreeSceneHideState();
    forest_.setFreeSceneHideState();
    wolves_->setFreeSceneHideState();
    return kOutOfFreeGames;
}

void Grimvale_MainView::addSpecialSpeed()
{
    wolves_->playAnticipation(true);
    feather_->playSpecial();
    host().playSound("SuperAnticipation");
}

void Grimvale_MainView::playBigWinEffect(bool notTremble)
{
    howl_.play();
    wolves_->playAnticipation(false);
    if (notTremble) return;
    EventCenter::pushEvent(THEME_EVENT::PLAY_TREMBLE,
                           {{"no_header_footer", true}, {"time", BigWinHowl::kTime}});
}

} // namespace grimvale

/*
 * Looks up the gifts that testers can ask for in a fixed table keyed by theme id, and is compiled
 * only where VEXA_QA is defined.
 */
#include "src/Themes/Test/ThemeTestGiftsConfig.h"

#ifdef VEXA_QA

#include <map>

namespace {

using ThemeTestGiftsConfig::Gift;

const std::map<int, std::vector<Gift>> TestConfig = {
    {12002,
     {{"BLUE MOON GAMES", "free1"},
      {"CLAW GAMES", "free2"},
      {"BAT GAMES", "free3"},
      {"FIRE GAMES", "free4"},
      {"PAW GAMES", "free5"},
      {"MORE GAMES", "more"},
      {"WILD REELS", "wild_reels"},
      {"BIG WIN", "big_win"},
      {"SPECIAL SPIN", "special"},
      {"WHEEL", "wheel"},
      {"GRAND JACKPOT", "grand"}}},
};

} // namespace

const std::vector<Gift>& ThemeTestGiftsConfig::gifts(int themeid)
{
    // Static, so that the reference returned for an unlisted theme stays valid after the call.
    static const std::vector<Gift> none;
    auto found = TestConfig.find(themeid);
    return found == TestConfig.end() ? none : found->second;
}

#endif

/*
 * Keeps the jackpots' state between server messages and hands it to the meters on screen. The
 * message jp_data fills latest_, where a bet finds its tier, and tiers_, whose shared objects the
 * meters then advance; configJackpotUI() ties a label to one. Broadcast wins pass through
 * onBroadcast() to the banner, but the player's own wait in ownWins_ for
 * showSelfJackpotNotification(). Jackpots of third-party themes take another path:
 * getThemeJackPot() computes them from theme, user, bet and server time.
 */
#include "src/Controllers/Jackpot/JackpotControl.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/Store.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/FONTS.h"
#include "src/Common/Feature.h"
#include "src/Common/Links.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Services.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"

#include <cmath>

namespace {

constexpr int kBonusPool = 999;

/// What the bonus jackpots are worth after a win, and how fast they rise: a share of that each second, slower
/// for players of higher levels.
struct BonusJackpot {
    const char* level;
    double resetValue;
    double rates[8];
};
constexpr BonusJackpot BONUS_JACKPOTS[] = {
    {"grand",
     25e6,
     {1.12312313e-05, 8.131231231e-06, 5.32123212112e-06, 2.3131231123123132e-06, 1.113123112312313e-06,
      8.123131231231231e-07, 4.212131231232131e-07, 1.121213123123213e-06}},
    {"major",
     15e6,
     {5.12132123e-05, 4.3212321211e-05, 2.223212321211e-05, 9.313123112312314e-06, 5.5131231123123135e-06,
      3.531312312312313e-06, 1.8112131231232132e-06, 1.121213123123213e-06}},
    {"minor",
     5e6,
     {9.52342342e-05, 7.8212321211e-05, 5.232123212112e-05, 2.2313123112312314e-05, 1.1313123112312313e-05,
      6.2313123123123135e-06, 3.331213123123213e-06, 1.121213123123213e-06}},
};
constexpr int RATE_LEVELS[] = {20, 50, 100, 200, 500, 1000, 5000};

// Null outside pool 999, where takeTier() then sets reset value and rate to 0.
const BonusJackpot* bonusJackpot(int pool, const std::string& level)
{
    for (const BonusJackpot& jackpot : BONUS_JACKPOTS)
        if (pool == kBonusPool && level == jackpot.level) return &jackpot;
    return nullptr;
}

double rateOf(const BonusJackpot& jackpot)
{
    int level = User::getInstance().getLevel();
    // Finds the first limit not below the level: 50 takes rates[1], 51 takes rates[2], and above
    // 5000 the eighth rate applies. Level 0 counts as 100.
    auto row = std::lower_bound(std::begin(RATE_LEVELS), std::end(RATE_LEVELS), level == 0 ? 100 : level);
    // The table is per second, but a meter adds once per step.
    return jackpot.rates[row - std::begin(RATE_LEVELS)] * JackpotControl::kStep;
}

/// Null for a theme that this build does not know.
const ThemeEntry* themeOf(const Value& id)
{
    return findTheme(static_cast<int>(Value(id.toNumber()).integer()));
}

/// `tid`, `credits`, and who it was.
void show(const Value& win)
{
    std::string name = win["nick_name"].text(win["facebook_name"].text("Somebody"));
    Banner::announce((win["is_self"] ? "You" : name) + " won " +
                     FONTS::format(win["credits"].number(), true) + " coins in " + themeOf(win["tid"])->name +
                     "!");
}

// The remainder, not negative for a positive `by`: 500 by 200 gives 100, and -1 by 200 gives 199.
double floored(double number, double by)
{
    return number - std::floor(number / by) * by;
}

} // namespace

const Feature<JackpotControl> jackpotFeature;

JackpotControl::JackpotControl()
{
    on("jp_data", &JackpotControl::onJackpotData);
    on("jackpot_win_info", &JackpotControl::onWinner);
    on("keepalive", &JackpotControl::onKeepAlive);
}

// --- What the server tells ---

void JackpotControl::onJackpotData(const Value& data)
{
    for (const auto& [id, levels] : data.fields()) {
        int pool = static_cast<int>(Value(id.toNumber()).integer());
        latest_[pool] = levels;
        for (const auto& [level, tiers] : levels.fields())
            for (const Value& pair : tiers.list()) {
                // The object is kept across messages because meters hold it; a new one would cut
                // them off from later reports.
                auto& tier = tiers_[{pool, level.toText(), pair[1].toNumber()}];
                if (!tier) tier = std::make_shared<JackpotTier>();
                tier->aimIncrement.reset();
                if (pair[2].exists()) tier->aimIncrement = pair[2].toNumber();
                tier->isUpdated = true;
            }
    }
}

double JackpotControl::getJackpotMultiplier(int themeId, const std::string& level,
                                            std::optional<double> betMul) const
{
    auto pool = latest_.find(themeId);
    double mul = 1;
    if (pool == latest_.end()) return mul;
    // Relies on tiers in ascending order. With 1, 5 and 10, a bet of 3 gives 5, a bet of 20 gives
    // 10, and so does no bet.
    for (const Value& pair : pool->second[level].list()) {
        mul = pair[1].toNumber();
        if (betMul && mul >= *betMul) break;
    }
    return mul;
}

std::shared_ptr<JackpotTier> JackpotControl::takeTier(int themeId, const std::string& level, double betMul,
                                                      double jpMul)
{
    // jpMul is part of the key, so it must be the table's exact number, as getJackpotMultiplier()
    // returns it.
    auto found = tiers_.find({themeId, level, jpMul});
    if (found == tiers_.end()) {
        logs::debug("no jackpot is known in the pool " + std::to_string(themeId));
        return nullptr;
    }
    const BonusJackpot* jackpot = bonusJackpot(themeId, level);
    JackpotTier& tier = *found->second;
    tier.resetValue = jackpot ? jackpot->resetValue * betMul : 0;
    tier.increaseRate = jackpot ? tier.resetValue * rateOf(*jackpot) : 0;
    // A running increment stays, so that a second meter does not make the value jump. On first use
    // the server's figure is taken at once, which uses up the aim.
    if (!tier.increment) tier.increment = std::exchange(tier.aimIncrement, {});
    // Without a report the start is random; a reset value of 0 makes it 0 too.
    if (!tier.increment) tier.increment = std::floor(Random::shared().real() * tier.resetValue / 0.9);
    return found->second;
}

JackpotMeter* JackpotControl::configJackpotUI(int themeId, const std::string& level,
                                              std::optional<double> betMul, Label& ui, bool allowK)
{
    double jpMul = getJackpotMultiplier(themeId, level, betMul);
    auto tier = takeTier(themeId, level, betMul.value_or(jpMul), jpMul);
    if (!tier) return nullptr;
    JackpotMeter& meter = JackpotMeter::on(ui, allowK);
    meter.startRoll(themeId, level, betMul.value_or(jpMul), tier);
    return &meter;
}

// --- Winners ---

void JackpotControl::onWinner(const Value& data)
{
    if (Store::shared().integer("announcement", 1) == 1) Services::tell("winnerDisplay.receiveWinner", data);
}

void JackpotControl::onKeepAlive(const Value& data)
{
    // Inside a theme such a message is dropped whole, broadcasts included.
    if (CurrentScene::inTheme() && data["refresh_jackpot"]) return;
    bool isWelcome = Services::isTrue("SettingControl.canNotifyJackPort") && Ports::Lobby::isEnteredLobby();
    if (!isWelcome) return;
    for (const Value& broadcast : data["broadcast_jackpot"].list()) onBroadcast(broadcast);
}

void JackpotControl::onBroadcast(const Value& win)
{
    // show() uses the theme's entry without a check, so unknown ids must stop here.
    if (!themeOf(win["tid"])) return;
    // With a picture to fetch, this runs once the download calls back, when the controller may be
    // gone; hence the handle.
    auto announce = [self = Handle<JackpotControl>(*this), win] {
        if (!self) return;
        if (win["is_self"]) return self->ownWins_.enQueue(win);
        if (OnScreen::isFree(Layer::Bubble, nullptr)) show(win); // not worth waiting
    };
    if (!win["facebook"].exists()) return announce();
    constexpr int kPicture = 102;
    DownloadController::getInstance().downloadSingleFile(
        Links::getFbIconPic(kPicture, kPicture, win["facebook"].toText()), announce);
}

void JackpotControl::showSelfJackpotNotification()
{
    if (!ownWins_.isEmpty()) show(ownWins_.deQueue());
}

// --- The outside maker's themes ---

JackpotControl::Pool JackpotControl::getThemeJackPot(int theme_id, double bet, double offsetTime)
{
    double now = ServerClock::getServerTime() / 1000 + offsetTime;
    Pool& pool = pools_[{theme_id, bet}];
    // A new entry has nextPeak 0 and is computed at once; a kept one is returned unchanged until
    // its nextPeak has come.
    if (pool.nextPeak <= now) pool = reckon(theme_id, bet, now);
    return pool;
}

JackpotControl::Pool JackpotControl::reckon(int theme_id, double bet, double now) const
{
    constexpr double kLeast = 100, kMost = 250; // bets
    // Theme and user fix the seed, so the same player gets the same course from the clock alone,
    // even after a restart.
    double seed = theme_id * 7e6 + static_cast<double>(User::getInstance().getUserID()) * 1e6;
    // From 300 to under 500 seconds.
    double period = floored(floored(seed, 32767), 200) + 300;
    double number = std::floor(now / period), start = number * period;
    // Lies roughly between 20 and 80 percent of the period: for 300 seconds, from 60 to under 240.
    double peak =
        floored(floored(seed + number * 3e6, 32767), std::floor(period * 0.6)) + std::floor(period * 0.2);
    // A bet of 1000 and a period of 300 give 500 coins a second.
    double speed = (kMost - kLeast) * bet / period;

    double passed = now - start, next = start + peak;
    // Past the peak the value starts again at 100 bets and rises until the period ends. With a
    // period of 300 and a peak at 100, second 150 counts as 50 passed.
    if (passed > peak) {
        passed -= peak;
        next = start + period;
    }
    double won = static_cast<double>(libMM::getIntegerForKey("theme_jackpot_time"));
    bool isWonHere = libMM::getIntegerForKey("theme_jackpot_id") == theme_id;
    // A win in this period restarts the rise at its own time and skips the peak; one from an
    // earlier period has no effect.
    if (isWonHere && won >= start && won < start + period && now >= won) {
        passed = now - won;
        next = start + period;
    }
    double value = bet * kLeast + passed * speed;
    // In the example of bet 1000 at second 150, the value is 125000 and the peak value 200000.
    return {std::floor(value), next, value + (next - now) * speed};
}

void JackpotControl::setJackpotWin(int theme_id, double time)
{
    // One pair of keys serves all themes, so a new win replaces the last. `time` must be in server
    // seconds, which reckon() compares it with.
    libMM::setIntegerForKey("theme_jackpot_time", time);
    libMM::setIntegerForKey("theme_jackpot_id", theme_id);
}

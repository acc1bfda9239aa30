/*
 * Runs the challenge ladder on the client: it follows the server's replies, keeps the stored
 * ladder in step and feeds the header that shows it. Spin replies go through onBatchSpin() to
 * queueRecord(), which queues the crowns won for display; tokenShowFlag then decides whether
 * tryCollectToken() may announce their collection. noteRound() notices another ladder and asks for
 * a new header, and createChallengeNode() drops what was queued for the old one. The stored ladder
 * runs ahead of the display while records are queued, so some updates wait for an empty queue.
 */
#include "src/Systems/Challenge/ChallengeControl.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Network/ReplyOrder.h"
#include "src/Ports/Services.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

SuspensionHeaderControl& headerHost()
{
    return SuspensionHeaderControl::getInstance();
}

/// Runs the callback also when the returned one is dropped.
Once<> whateverHappens(const Once<>& callback)
{
    // The first function is for a normal run and the second for a drop, so a request that gets no
    // answer still releases its caller.
    return {[callback] { callback(); }, [callback] { callback(); }};
}

/// True from one day before the time on.
bool isAtMostDayAhead(const Value& time)
{
    constexpr double kDay = 86'400;
    // The server clock counts milliseconds and the block seconds. A start at 1,000,000 gives true
    // from 913,600 on; a missing or zero start gives false.
    return time.number() > 0 && ServerClock::getServerTime() / 1000 >= time.number() - kDay;
}

/// The client begins the extra prize's countdown. A server that hasn't heard of it yet tells 0.
Value withCountdown(const Value& told, const Value& stored)
{
    // A field that the reply leaves out counts as unchanged.
    auto isSame = [&](const char* name) { return !told.has(name) || told[name] == stored[name]; };
    bool isBegun = stored["extra_prize_ts"].number() > 0 && isSame("level") && isSame("next_round_ts");
    // Only a told 0 against a countdown already begun for the same level and round needs a change;
    // all else passes as it came.
    if (told["extra_prize_ts"] != 0 || !isBegun) return told;
    // The change is made in a copy, so that the reply's other readers still see what the server
    // sent.
    Value block = told.deepCopy();
    block.set("extra_prize_ts", {});
    return block;
}

} // namespace

const Feature<ChallengeControl> challengeFeature;
const KeptBlock ladderBlock{"challenge", {.wholeFields = {"extra_prize"}, .select = withCountdown}};

ChallengeControl::ChallengeControl()
{
    on("login", &ChallengeControl::onLogin);
    on("keepalive", &ChallengeControl::onKeepAlive);
    on("reconnect", &ChallengeControl::onKeepAlive);
    on("batch_spin", &ChallengeControl::onBatchSpin);
    on("collect_coins", &ChallengeControl::onBatchSpin);
    on("reset_challenge", &ChallengeControl::onReset);
    on("set_challenge_extra_ts", &ChallengeControl::onSetExtraPrizeBeginTs);
    // The reply may be older than the stored block, so onSetExtraPrizeBeginTs() decides itself
    // what to take from it.
    Keeper::holdBack("set_challenge_extra_ts");
    onEvent(EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { onRefreshDay(); });
    onEvent(EVENTNAMES::THEME::SYSTEM_SPIN_END, [this](const Value&) { showMissedToken(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { noteRound(); });
    onEvent(EVENTNAMES::USER::LEVEL, [this](const Value& user) {
        if (user["level"] != ChallengeRules::kUnlockLevel) return;
        // The scene is remembered so that greetAtUnlock() can tell whether the player is still in
        // the theme where he reached the level.
        if (CurrentScene::inTheme()) unlockedIn_ = Handle<Node>(*Stage::shared().scene());
        if (!hasDownloadEnd()) package_.downloadResource();
    });
    // The header needs its class as well as the open ladder and the package, because
    // createChallengeNode() makes it by name through the registry.
    headerHost().addSystem(
        {ChallengeConfig::kName, 0,
         [this] { return isOpen() && hasDownloadEnd() && ClassRegistry::has(ChallengeHeader::kClass); },
         [this] { return createChallengeNode(); }});
    providePorts();
}

void ChallengeControl::providePorts()
{
    namespace ports = Ports::Challenge;
    ports::hasDownloadEnd.provide(*this, &ChallengeControl::hasDownloadEnd);
    ports::hasChallengeNode.provide(*this, [this] { return getChallengeNode() != nullptr; });
    // A bomb guide answers false here.
    ports::isGuideMode.provide(*this, [this] { return isGuideMode() == ChallengeGuideMode::Star; });
    // It leads to a guide that points at the header, so it waits until that shows the new ladder.
    ports::isExtraPrizePromotionDue.provide(
        *this, [this] { return isExtraPrizePromotionDue() && !headerHost().hasPendingRefresh(); });
    ports::isCanGetToken.provide(*this, &ChallengeControl::isCanGetToken);
    ports::getMissionType.provide(*this, &ChallengeControl::getMissionType);
    ports::canShowToken.provide(*this, &ChallengeControl::canShowToken);
    // Whoever displays a crown sets kTokenShown through this port; without it, tryCollectToken()
    // does nothing.
    ports::setTokenShowFlag.provide(*this, [this](int flag) { tokenShowFlag = flag; });
    ports::tryCollectToken.provide(*this, [this](Vec2 from) { tryCollectToken(from); });
    ports::showChallengeToken.provide(*this, &ChallengeControl::showChallengeToken);
    ports::canPlay.provide(*this, &ChallengeControl::canPlay);
    ports::autoPopMainDialog.provide(*this, [this](const Once<>& next) {
        // Without a header there is no dialog to wait for, so the caller goes on at once.
        getChallengeNode() ? getChallengeNode()->autoPopMainDialog(next) : next();
    });
}

void ChallengeControl::reset()
{
    clearTokens();
    guideMode = ChallengeGuideMode::Off;
}

// --- Availability ---

bool ChallengeControl::canPlay() const
{
    return !inSettleTime() && headerHost().canPlaySystem(ChallengeConfig::kName);
}

bool ChallengeControl::isNodeAvailable() const
{
    return headerHost().suspensionNode() && headerHost().canPlaySystem(ChallengeConfig::kName);
}

ChallengeHeader* ChallengeControl::getChallengeNode() const
{
    // A header may outlive its right to be played, so callers get null then, even though `node`
    // still points at it.
    return isNodeAvailable() ? node.get() : nullptr;
}

bool ChallengeControl::isCollecting() const
{
    ChallengeHeader* header = getChallengeNode();
    // Crowns count as being collected from the time they are queued, not just while the header
    // moves them.
    return header && (header->inCollectToken || !queue.isEmpty());
}

bool ChallengeControl::isCompleted() const
{
    return getChallengeNode() && node->isCompleted();
}

bool ChallengeControl::isCanGetToken() const
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // A bet equal to the target is enough. An unknown mission type gives false, which spares
    // showChallengeToken() a null check.
    return theme && getMissionConfig() && theme->getCurBet() >= getTargetBet() && !isCompleted();
}

/// A new header shows the block as it is now, so results that are still queued have nothing left to show.
std::shared_ptr<ChallengeHeader> ChallengeControl::createChallengeNode()
{
    clearTokens();
    updateData(getData());
    auto header = ClassRegistry::create<ChallengeHeader>(ChallengeHeader::kClass);
    // The caller gets the ownership; the handle kept here becomes empty when the header is
    // destroyed.
    node = Handle<ChallengeHeader>(*header);
    // Dropped, and so run, when the header is destroyed.
    header->mark("gone", callable({[] {},
                                   [self = Handle<ChallengeControl>(*this)] {
                                       // If a new header has already taken the old one's place,
                                       // the queue belongs to the new one and must stay.
                                       if (self && !self->getChallengeNode()) self->clearTokens();
                                   }}));
    greetAtUnlock(*header);
    return header;
}

// --- Popups ---

bool ChallengeControl::popupMainDialog(OpenStyle open_style, const Value& params, Once<Value> closed) const
{
    // False tells the caller that nothing was opened. At the top level, the dialog still opens as
    // long as there is an extra prize.
    if (User::getInstance().isFreshUser() || (isMaxLevel() && !hasExtraPrize())) return false;
    const char* key = isGuideMode() == ChallengeGuideMode::Star ? ChallengeConfig::kGuidePopup
                                                                : ChallengeConfig::kMainPopup;
    PopupController::getInstance().open(open_style, key, params, std::move(closed));
    return true;
}

void ChallengeControl::popupMainDialogOnUnlock(const Once<>& callback) const
{
    PopupController::getInstance().popupDialogDirectly(
        ChallengeConfig::kMainPopup, {{"is_auto", true}}, [this, callback](const Value&) {
            // The header is looked up when the popup closes, as it may have gone in the meantime.
            getChallengeNode() ? node->showBoardOnUnlock(callback) : callback();
        });
}

/// A ladder with extra prizes is introduced by their promotion instead. In a round's last minutes, the
/// greeting waits for the next.
void ChallengeControl::greetAtUnlock(Node& header)
{
    // This return leaves `unlockedIn_` as it is, which lets a later header give the greeting.
    if (getData()["is_first"] || inSettleTime()) return;
    // The exchange forgets the scene whether or not it matches, so one unlocking gives at most one
    // greeting.
    if (std::exchange(unlockedIn_, {}).get() != Stage::shared().scene()) return;
    if (!showsExtraPrize()) header.run(call([this] { popupMainDialogOnUnlock(); }));
}

// --- The server's block ---

void ChallengeControl::onLogin(const Value&)
{
    updateData(getData());
    noteRound();
    leaveFinishedGuide();
    // A value of 1 means the star guide and any other value the bomb guide; without a value, the
    // mode stays as it was.
    if (Value variant = getData()["is_first"])
        guideMode = variant == 1 ? ChallengeGuideMode::Star : ChallengeGuideMode::Bomb;
    package_.checkForceDownloadResource();
    package_.checkForceDownloadResourceOnEnterTheme();
}

/// A star guide ends only when the client asks for the next ladder, so it asks until that has come.
void ChallengeControl::onKeepAlive(const Value& reply)
{
    if (reply["challenge"].exists()) noteRound();
    leaveFinishedGuide();
    if (reply["day_flag"]) package_.checkForceDownloadResourceOnEnterTheme();
}

void ChallengeControl::onRefreshDay()
{
    // While a guide runs, the new day does not touch its data.
    if (isGuideMode() == ChallengeGuideMode::Off) updateData(getData());
    armExtraPrizePromotion();
}

/// Another ladder needs another header, and its package.
void ChallengeControl::noteRound()
{
    armExtraPrizePromotion();
    // The start time and the guide variant together identify a ladder: 500 and 1 give "500/1". A
    // guide and a normal ladder with the same start thus still differ.
    std::string round = getData()["start_ts"].toText() + "/" + getData()["is_first"].toText();
    // Replies about the same ladder end here, so this may be called after any reply without
    // rebuilding the header.
    if (std::exchange(round_, round) == round) return;
    if (getChallengeNode() || !headerHost().isEnableNode()) headerHost().requestRefresh();
    if (isOpen() && CurrentScene::inTheme() && !hasDownloadEnd()) package_.downloadResource();
}

// --- Commands ---

void ChallengeControl::resetChallenge(const Once<>& callback)
{
    if (isGuideMode() == ChallengeGuideMode::Off) return callback();
    // The queued crowns belong to the ladder that is being given up.
    queue.clear();
    // An earlier request may still hold a callback. It is taken out and joined to the new one,
    // since both callers wait for the same reset.
    auto both = [earlier = reset_.take(), callback] {
        earlier();
        callback();
    };
    reset_.send("reset_challenge", Value::table(), whateverHappens(both));
}

void ChallengeControl::leaveFinishedGuide()
{
    // Any one of three things ends the guide: the top of the ladder, the player's level, or the
    // end of the round.
    bool isOver = isMaxLevel() || User::getInstance().getLevel() >= ChallengeRules::kLastGuideLevel ||
                  ServerClock::getTsLeftTimeNew(getNextRoundTs()) <= 0;
    // The reset waits while crowns are being collected or the last guide's popup is listed, as it
    // would clear the queue under them.
    bool isShown = isCollecting() ||
                   PopupController::getInstance().checkPopupListHasAct(ChallengeConfig::kLastGuidePopup);
    // Keepalives call this again and again; waiting() keeps them from sending a second request
    // before the first is answered.
    if (isGuideMode() == ChallengeGuideMode::Star && isOver && !isShown && !reset_.waiting())
        resetChallenge();
}

void ChallengeControl::onReset(const Value& reply)
{
    if (reply["road_map"]) Services::tell("roadMapCtl.onResetRoadMap", reply);
    if (!reply["challenge"].isTable()) return;
    Keeper::replace({{"challenge", reply["challenge"]}}); // also when it comes late: the old ladder is over
    DataCenter::set("config.challenge_reset_flag", 1);
    DataCenter::set("user.new_mission_type", 0);
    // The data and the round are read from the store, so both calls must follow the replacement
    // above.
    updateData(getData());
    noteRound();
    // The callbacks of resetChallenge() travel with the event, for the header's update to run
    // them.
    EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER,
                           {{"withSpineLight", true}, {"callback", callable(reset_.take())}});
    if (!CurrentScene::inTheme()) EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
}

void ChallengeControl::setExtraPrizeBeginTs(const Once<>& callback)
{
    if (isMaxLevel()) return callback();
    // Zero means that the countdown has not begun. Storing the full time now lets the display
    // start without waiting for the reply.
    if (getExtraPrizeTs() == 0) getData().set("extra_prize_ts", getExtraPrizeSystemTs());
    // Whole seconds are sent: 12,345,678 ms become 12,345.
    extraPrizeBegin_.send("set_challenge_extra_ts", {{"ts", std::floor(ServerClock::getServerTime() / 1000)}},
                          whateverHappens(callback));
}

/// The client has begun a whole countdown, but the server's may have begun earlier. While records are queued,
/// the header shows an earlier level than the block's. Of one round, the reply's block is older than the
/// stored one when spins have overtaken it; the server tells a new round only once.
void ChallengeControl::onSetExtraPrizeBeginTs(const Value& reply)
{
    Value block = reply["challenge"];
    // A reply that names no round or level is taken to mean the current ones.
    double round = block["next_round_ts"].number(getNextRoundTs());
    bool isSameLevel = block["level"].integer(getCurLevel()) == getCurLevel();
    // A later round is taken as a whole; for the same round and level only the countdown is
    // copied, and an earlier round changes nothing.
    if (round > getNextRoundTs())
        Keeper::take("set_challenge_extra_ts", {{"challenge", block}});
    else if (round == getNextRoundTs() && isSameLevel && block["extra_prize_ts"])
        getData().set("extra_prize_ts", block["extra_prize_ts"]);
    noteRound();
    // With records still queued, the header shows a level to which this time does not belong.
    if (getExtraPrizeTs() > 0 && queue.isEmpty())
        EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_TS);
    extraPrizeBegin_.finish();
}

// --- Crowns ---

void ChallengeControl::onBatchSpin(const Value& reply)
{
    // The next level's extra prize has a time of its own, which begins when the player sees it.
    bool isNextLevel = !reply["challenge_res"]["target_complete"].empty();
    // The 0 marks the countdown as not begun, which setExtraPrizeBeginTs() looks for. A positive
    // time in the reply is left alone.
    if (isNextLevel && hasExtraPrize() && reply["challenge"]["extra_prize_ts"].number() <= 0)
        getData().set("extra_prize_ts", 0);
    if (reply["challenge"]) noteRound();
    if (reply["challenge_res"])
        queueRecord(reply);
    else if (reply["quest"]["skip_card_num"].number() > 0)
        EventCenter::pushEvent(EVENTNAMES::QUEST::SKIP_SUCCESS);
    if (reply["challenge"] && getChallengeNode()) node->refreshMPExtraTokenArea();
    // At USER::LEVEL it would be too early: the stored ladder has this reply's crowns, the queue not yet.
    if (reply["levelup"]) EventCenter::pushEvent(EVENTNAMES::CHALLENGE::REFRESH_ALL);
}

void ChallengeControl::queueRecord(const Value& reply)
{
    // The copy is filled up with defaults below, which must not show in the reply.
    TokenRecord record{reply["challenge_res"].deepCopy(), {}};
    if (record.empty()) return;
    // The defaults come from the ladder as stored now, and replace only what the record lacks.
    Value defaults{{"exp", getCurExp()},
                   {"target", getTarExp()},
                   {"level", getCurLevel()},
                   {"chest_prize", reply["chest_prize"]}};
    for (const auto& [name, value] : defaults.fields())
        if (!record.fields[name]) record.fields.set(name, value);
    Value ladder = Value::table(); // a server need not tell the same twice
    // If the reply's block tells "exp" but no "level" or "target", the latter two are stored from
    // the record and "exp" is left as told.
    for (const char* name : {"exp", "target", "level"})
        if (!reply["challenge"].has(name)) ladder.set(name, record.fields[name]);
    if (isOpen()) Keeper::take("", {{"challenge", ladder}});
    // The record's own `delta_token` counts crowns, not an event's tokens.
    Value paid = record.fields.deepCopy();
    paid.set("delta_token", {});
    // Of a late reply, only the server can tell whether the balance holds the prize already.
    int balanceNumber = ReplyOrder::getInstance().isOvertaken() ? -1 : User::getInstance().balanceNumber();
    if (!Rewards::paid(paid).empty()) record.prize = Prize(paid, balanceNumber);
    // The ladder is stored by now, so without a header only the display is left out.
    if (!getChallengeNode()) return;
    queue.enQueue(std::move(record));
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::ON_GET_TOKEN);
    activeShowToken();
}

void ChallengeControl::clearTokens()
{
    // The queue, the running display and the flag go together: a flag left over would let a later
    // tryCollectToken() start with nothing queued.
    queue.clear();
    resetShowToken();
    tokenShowFlag = 0;
}

void ChallengeControl::tryCollectToken(std::optional<Vec2> token_world_pos, Node* spine_parent)
{
    if (tokenShowFlag != Ports::Challenge::kTokenShown) return;
    // The flag is used up before the event goes out, so a second call for the same crown does
    // nothing.
    tokenShowFlag = 0;
    resetShowToken();
    Value flight = Value::table();
    // Either field may be missing from the event, which tells its receivers that no place or
    // parent was given.
    if (token_world_pos)
        flight.set("token_world_pos", {{"x", token_world_pos->x}, {"y", token_world_pos->y}});
    // The event holds a share in the parent, which keeps the node alive as long as the event's
    // data.
    if (spine_parent) flight.set("spine_parent", Value(spine_parent->shared_from_this()));
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::START_COLLECT, flight);
}

void ChallengeControl::showChallengeToken(Node& token_node)
{
    if (!isCanGetToken() || !canShowToken()) return;
    Skeleton* token = ChallengeArt::createSpine("token", token_node);
    if (!token) return;
    // An earlier display is ended only once the new token exists.
    resetShowToken();
    const ChallengeConfig::Mission* mission = getMissionConfig();
    auto appear = [token, mission] {
        token->setVisible(true);
        token->play(mission->token_show_anim, false);
        token->queue(mission->token_idle_anim, true);
        Jukebox::playMusic("Crown_Appear", {.resPath = ChallengeConfig::kSounds});
    };
    auto collect = [this] {
        // This display counts as the showing, so it sets the flag itself; otherwise
        // tryCollectToken() would return at once.
        tokenShowFlag = Ports::Challenge::kTokenShown;
        tryCollectToken();
    };
    token->setVisible(false);
    // The token runs the sequence itself, so the pointers in the steps hold while it lasts. With a
    // hide animation of 0.5, the crown appears at 1, hides at 3 and is collected at 3.5.
    token->run(sequence(delay(1), call(appear), delay(2),
                        call([token, mission] { token->play(mission->token_hide_anim, false); }),
                        delay(token->duration(mission->token_hide_anim)), call(collect), removeSelf()));
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::START_SHOW_TOKEN);
}

/// A crown that no big-win display has shown comes from the reels, so that its prizes do not wait for the
/// next.
void ChallengeControl::showMissedToken()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // During FG the crown is left for a later spin's end.
    if (!canShowToken() || !theme || theme->isInFG()) return;
    // No display has set the flag for this crown, so it is set here to let the collection through.
    tokenShowFlag = Ports::Challenge::kTokenShown;
    tryCollectToken(theme->takePrizePlace());
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::START_ADD_PROGRESS);
}

// --- The clash ---

void ChallengeControl::onTriggerClash()
{
    noteRound();
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_TS);
}

void ChallengeControl::resetExtraPrizeTs(const Value& block)
{
    if (!isOpen()) return;
    // The freeze is lifted even when the block brings no new time; the stored countdown then goes
    // on.
    getData().set("extra_prize_freeze", 0);
    if (block["extra_prize_ts"]) getData().set("extra_prize_ts", block["extra_prize_ts"]);
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_TS);
}

void ChallengeControl::onCollectClashReward(const Value& reply)
{
    // The round is noted first, so that a changed ladder asks for its new header before the record
    // is queued.
    noteRound();
    queueRecord(reply);
    // The stored ladder already includes this reward, so the header is set back to the state
    // before it. With more records queued, it still shows an earlier state and is left alone.
    if (getChallengeNode() && queue.getSize() == 1) node->showLadderBefore(queue.peek().fields);
}

// --- The package ---

DownloadResource::Rules ChallengeControl::packageRules()
{
    // Either guide variant counts. A guide ladder is loaded whatever the player's level, as it
    // passes both checks that use this.
    auto isGuideLadder = [this] { return static_cast<bool>(getData()["is_first"]); };
    return {
        .getResource =
            [] {
                return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, ChallengeConfig::kName}};
            },
        .isDownloadResLevelAvailable = [=, this] { return isGuideLadder() || isDownloadResLevelAvailable(); },
        .isNeedForceDownload = [this] { return isNeedForceDownload(); },
        .isNeedForceDownloadOnEnterTheme = [=, this] { return isGuideLadder() || isNeedForceDownload(); }};
}

bool ChallengeControl::isDownloadResLevelAvailable() const
{
    // With an unlock level of 50, the package may load from level 20 on, given a day whose start
    // is at most a day ahead.
    constexpr int kLevelsAhead = 30;
    Value day = DataCenter::get("user.daily_config.challenge");
    return day["end"].number() > 0 && isAtMostDayAhead(day["start"]) &&
           User::getInstance().getLevel() >= getUnlockLevel() - kLevelsAhead;
}

bool ChallengeControl::isNeedForceDownload() const
{
    // Forcing the download starts later than allowing it: for an unlock level of 50, at level 45.
    // It goes by the start of the stored ladder, not by the daily configuration.
    constexpr int kLevelsAhead = 5;
    return isAtMostDayAhead(getData()["start_ts"]) &&
           User::getInstance().getLevel() >= getUnlockLevel() - kLevelsAhead;
}

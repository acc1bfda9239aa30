#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Systems/Advantisement/AttributionRules.h"

/// Finds out which campaign brought the player, and reports its class and the slot theme that its advert
/// showed. The server decides by the class who sees rewarded adverts.
///
/// On the two large stores a run of attempts follows the login, first with the attribution service, then with
/// the server. Other builds ask once.
class InstallAttribution : public Controller, public Single<InstallAttribution> {
public:
    InstallAttribution();
    void reset() override;

    /// Starts the attribution, unless the player's class is settled.
    void updateUserType();
    bool needUpdateUserType();
    /// HH, LL, or OO for all others.
    int getUserType() const;
    bool isLLUserType() const { return getUserType() == AttributionRules::AD_USER_TYPE::LL; }

private:
    using Source = AttributionRules::ATTR_SOURCE;
    using Verdict = AttributionRules::Verdict;

    void updateAdData(const Value& reply);
    void setAdUserType(const Value& reply);
    void onUpdateUserType(const Value& reply);
    void onGetUserType(const Value& record);

    bool isReqReachMaxTime() const;
    void startRun(Value fields);
    void processUserTypeScheduleTick();
    void clearUserTypeSchedule(const char* reason = nullptr);
    void getUserTypeFromAdjust(bool is_new);
    void giveUp(const char* campaign);

    void onUpdateAttribute(const Value& record, Source source);
    void handleOOAttribute(const Value& record, Source source, const Verdict& verdict);
    void report(const Value& record, Source source, const Verdict& verdict);
    void onProcessAttribute(const Value& record, Source source);
    void saveAdCreativeId(const Value& record, Source source);

    void recordStep(int aid, const char* event, Value fields) const;
    std::string elapsed() const;

    int usertype = 0, orghlo = 0; // as the server has them
    int savedUserType = 0;        // the kind that this device reported last
    int userTypeUpdateCount = 0;  // the run's attempt; 0 without a run
    std::optional<double> userTypeSessionStartTime;
    bool needSdkGet = false;
    bool isRequestingUserType = false; // the single request waits for the server's answer
};

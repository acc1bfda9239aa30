#pragma once

#include "engine/core/Value.h"

#include <string>

/// Whether the player has agreed to the terms and the privacy policy. The server keeps it; a service outside
/// records each agreement.
class LoginPolicy {
public:
    static constexpr int policyVersion = 1;

    /// Also true when the server does not ask for consent.
    bool hasAgreePrivacyPolicy() const;
    bool isNewPlayerPolicy() const { return isAsked() && status() == kNewPlayer; }
    /// An existing player who has not decided yet.
    bool isPolicyOldUser() const { return isAsked() && status() == kUndecided; }
    bool canShowPolicyDialog() const { return isPolicyOldUser() && !hasAgreePrivacyPolicy(); }

    /// Reports the consent to the server and the outside service, unless the player has agreed before.
    void agreePolicy();
    void agreePolicyOldUser();
    void onPrivacyPolicy(bool isAgree, int64_t userId) { sendConsent(isAgree, userId); }
    void onTermOfService(bool isAgree, int64_t userId) { sendConsent(isAgree, userId); }

    // Pages in the browser.
    void openTermsOfServiceUrl() { openPage("openTermsOfServiceUrl"); }
    void openPrivacyPolicyUrl() { openPage("openPrivacyPolicyUrl"); }
    void openResponsibleGamingUrl() { openPage("openResponsibleGamingUrl"); }
    void openSetttingsOthers01Url();
    void openSetttingsOthers02Url() { openPage("openSetttingsOthers02Url"); }
    void openSetttingsOthers03Url() { openPage("openSetttingsOthers03Url"); }
    void openSetttingsOthers04Url() { openPage("openSetttingsOthers04Url"); }
    void openSetttingsOthers05Url() { openPage("openSetttingsOthers05Url"); }
    void openSetttingsOthers06Url() { openPage("openSetttingsOthers06Url"); }
    void openExclusionsUrl() { openPage("openExclusionsUrl"); }
    /// Opens the application's page in the iOS settings.
    void openSetting();

protected:
    void setPolicyStatus(const Value& reply);
    /// The reply to an agreement.
    void onUpdatePolicyInfo(const Value& reply);

private:
    static constexpr int kNewPlayer = 0, kUndecided = -1;

    bool isAsked() const { return policyStatus_["disabled"] == Value(0); }
    int64_t status() const { return policyStatus_["policy_status"].integer(); }
    static void sendConsent(bool isAgree, int64_t userId);
    static void openPage(const char* name);

    Value policyStatus_; // the server's block; null until it arrives
};

#pragma once

#include "src/Systems/Activity/ActivityPackages.h"

/// The hub's lists for the lobby (see ActivityCenterControl): adverts, popups, recommendations, icons.
class ActivityLobbyLists : public ActivityPackages {
public:
    // --- Adverts ---

    /// The adverts that the player's level allows: a list of groups, each a list of copied records, both in
    /// their order.
    Value getActivityGroup() const;
    /// Puts the client's fixed adverts around the server's and numbers them all.
    static void handleSpecialAdv(const Value& list);
    /// A copy of `lobbyShowInfo` without locked activities, with groups and orders numbered from 1.
    Value dealLobbyShowInfo() const;
    Value getComingSoonAdData() const { return coming_theme_advertise; }
    /// States of the activities that the lobby recommends, each with its `activityId`, by id.
    static Value getAdRecommendData();
    void initLobbyIconConfig();
    /// A list of {id, showType}; null before the first initLobbyIconConfig().
    Value getLobbyIconConfig() const { return lobbyThemeIconConfig; }

    // --- Popups after a login, or after a return to the lobby ---

    /// Activity names by their order. Each configuration empties both lists.
    using PopupList = std::multimap<double, std::string>;
    PopupList& getPopupList(bool isLogin) { return isLogin ? loginPopupList : popupList; }
    /// The names of those that are unlocked and downloaded, in their order.
    std::vector<std::string> managePopopList(bool isLogin);
    /// Those whose popup is forced at the player's present login of the day.
    std::vector<std::string> getActivityHotPop(std::vector<std::string> names) const;
    /// 0, or 1 to 3 for a player who returns after a short, a longer or a long absence.
    static int getComebackUserType();

    // --- Questions of single events ---

    /// The deal that a lost connection or an unopened chest has left unfinished.
    static std::optional<int> isMagicDealDisconnet();
    static bool isDealUnfinished(int id);
    /// The treasure hunt's hidden item, when today's lies at `params.index` and `params.parent` has none.
    std::shared_ptr<Node> createPropItem(const Value& params) const;
    /// The offer with a free reward to collect; null for none.
    static const ActivityTables::OnePlusOne* checkOnePlusOneFreeActivity();
    static void showOnePlusOneFreeActivity(int type, Once<Value> callback);

    // --- Kept for other features ---

    void setThemeFooterFlag(bool flag) { themeFooterFlag = flag; }
    bool getThemeFooterFlag() const { return themeFooterFlag; }
    void setFbShareData(Value data) { fbShareData = std::move(data); }
    Value getFbShareData() const { return fbShareData; }

    Value lobbyShowInfo = Value::table(); // slots {type, group, order}; a login empties it
    std::vector<int> new_theme_id_list;   // at most three

protected:
    void setNewThemeIds(const Value& reply);
    void setComingSoonAdData(const Value& reply);

    std::map<double, std::vector<Value>> activityGroup; // advert records by group, in their order
    PopupList loginPopupList, popupList;

private:
    Value coming_theme_advertise, lobbyThemeIconConfig, fbShareData;
    bool themeFooterFlag = false;
};

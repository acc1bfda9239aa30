#pragma once

/// Restrictions set by the server: a blocked account, or third-party themes barred in the player's region.
class LoginRegion {
public:
    /// The account may not play. Its dialog stands on the loading screen, which is never left.
    bool isLoadingOverShowLoginError() const;
    /// Whether the player's region bars third-party themes.
    bool userIPError() const;

    /// The notice to show: 0 none, 1 a restriction applies now, 2 one was lifted. Once in a run.
    int isShowUserIPError() const;
    void setIPDialogChecked() { isIPChecked_ = true; }

protected:
    /// For a restricted player, switches the guide theme and downloads the replacement packs.
    void checkIPErrorRes();

private:
    bool isIPChecked_ = false;
};

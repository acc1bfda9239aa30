#pragma once

/// What the server refuses: an account as a whole, or the outside maker's themes in the player's region.
class LoginRegion {
public:
    /// The account may not play. Its dialog stands on the loading screen, which is never left.
    bool isLoadingOverShowLoginError() const;
    /// The player's region does not allow the outside maker's themes.
    bool userIPError() const;

    /// The notice to show: 0 none, 1 a restriction applies now, 2 one was lifted. Once in a run.
    int isShowUserIPError() const;
    void setIPDialogChecked() { isIPChecked_ = true; }

protected:
    /// Brings what a restricted player needs instead.
    void checkIPErrorRes();

private:
    bool isIPChecked_ = false;
};

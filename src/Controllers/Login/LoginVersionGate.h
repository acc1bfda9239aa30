#pragma once

#include "engine/scene/Node.h"

/// Which versions of the application may still run, as the last login reply told for each store build.
class LoginVersionGate {
public:
    /// This build is too old to run, or to enter a theme.
    bool needUpdate(bool isTheme = false) const;
    bool isForceUpdate() const;
    /// What the server says of the new version: its `title` or `content`. Empty when it says nothing.
    std::string updateText(const char* field) const { return rules_[field].text(); }

    /// While the update dialog is up, the lobby does not open.
    Handle<Node> getUpdateGameDialog() const { return updateDialog_; }
    void setUpdateGameDialog(Handle<Node> dialog) { updateDialog_ = dialog; }

protected:
    void setUpdateRules(const Value& ANDROID_IOS_update);

private:
    Value rules_;
    Handle<Node> updateDialog_;
};

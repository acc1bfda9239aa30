#pragma once

#ifdef VEXA_QA

#include "engine/widgets/Button.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// Puts a button into the theme by which testers ask the server for features. Only with --qa, and in themes
/// that the testers' configuration knows.
class CheatMenuManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getBaseEventMap() override;

private:
    void setTestButton();
    void openDialog();
    void ShowTestSuccessTip() const;

    Handle<Button> giftsBtn_;
};

#endif

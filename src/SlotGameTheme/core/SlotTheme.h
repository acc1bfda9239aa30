#pragma once

#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// A module of a theme: how it is made, and its key in the registry.
struct ThemeModuleEntry {
    std::string key;
    std::function<std::shared_ptr<BaseThemeModule>(BaseSlotControl& mainCtl)> make;
};

/// The entry of a class with its components, in their order:
///
///     themeModule<BaseBoardManager, BoardMaskComponent, ScatterComponent>("base_board")
template <class Module, class... Components>
ThemeModuleEntry themeModule(const std::string& key)
{
    return {key, [](BaseSlotControl& mainCtl) {
                auto module = std::make_shared<Module>(mainCtl);
                (module->addComponent(std::make_shared<Components>(*module)), ...);
                return module;
            }};
}

/// The names of a theme's controllers in its package.
inline constexpr const char *kUsualForm = "MainControl", *kOlderForm = "OlderMainControl";

/// The package that holds a theme's tables.
inline std::string slotThemePackage(int baseThemeid)
{
    return "theme_loading/theme" + std::to_string(baseThemeid);
}

/// What a slot theme consists of, beside the tables in the `Config` folder of its package.
struct SlotTheme {
    struct Link {
        std::string board, behavior; // module keys
    };

    /// In this order, after the framework's own.
    std::vector<ThemeModuleEntry> module_config;
    std::vector<Link> behavior_config;
    /// The class of the main view (ClassRegistry).
    std::string mainView = "SlotGameTheme/Common/BaseSlotView";
    /// For a theme that comes with the program: where all its files are.
    std::string folder = "";
};

/// Registers a theme; write it beside the theme's controller. The theme is available while its package is
/// installed:
///
///     const auto grimvale = slotTheme<MainControl>(12002, [] { return SlotTheme{...}; });
///
/// A theme that also exists on the older base registers that form as `kOlderForm`.
template <class Control>
ClassRegistry::Entry slotTheme(int baseThemeid, SlotTheme (*theme)(), const char* form = kUsualForm)
{
    return {slotThemePackage(baseThemeid), form, [theme](const Value& data, const Once<>&) {
                int themeid = static_cast<int>(data["themeid"].integer());
                return std::make_shared<Control>(themeid, *data["scene"].object<PlayScene>(), theme());
            }};
}

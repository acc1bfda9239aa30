#pragma once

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

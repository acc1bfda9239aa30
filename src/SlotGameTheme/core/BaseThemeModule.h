#pragma once

#include "src/SlotGameTheme/Config/SlotCommonEvents.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotEventManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"

#include <type_traits>

class BaseSlotControl;
class BaseThemeModule;

/// A part of a module with a job of its own, made and ended with it.
class ThemeComponent : public Object {
public:
    explicit ThemeComponent(BaseThemeModule& /*owner*/) {}
    /// After the module's own onInit().
    virtual void init() {}
    /// Before the module is gone.
    virtual void destroy() {}
};

/// Base of all that a slot theme is made of: the framework's managers, boards, step lists, and the theme's
/// own. Modules meet on the theme's bus:
///
///     EventMap WildTeaserManager::getEventMap()
///     {
///         return {on(SlotCommonEvents::ON_REEL_STOP, &WildTeaserManager::onReelStop),
///                 on(SlotCommonEvents::START_SPIN, &WildTeaserManager::reset, 2000)};
///     }
///
/// A module receives events as soon as it is made. The main view exists from onInit() on.
class BaseThemeModule : public Object {
public:
    static constexpr int kUsualPriority = 10000;
    struct Ear {
        std::string event;
        SlotEventManager::Handler handler;
        int priority = kUsualPriority;
    };
    using EventMap = std::vector<Ear>;

    explicit BaseThemeModule(BaseSlotControl& mainCtl);

    BaseSlotControl& getMainCtl() const;
    SlotEventManager& getEventManager() const { return *eventManager_; }
    bool isDestroyed() const { return isDestroyed_; }
    /// The module's component of this class, or null.
    template <class T>
    T* component() const
    {
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }

    // --- For the registry ---
    /// Registers the listeners. Called right after construction, since a constructor can't call a subclass.
    void attach();
    void addComponent(std::shared_ptr<ThemeComponent> component);
    void init();
    void destroy();

protected:
    virtual void onInit() {}
    virtual void onDestroy() {}
    /// Merges the base map, defined by framework classes, with the extra map, defined by their subclasses.
    virtual EventMap getEventMap() { return mergeEventMap(getBaseEventMap(), getExtraEventMap()); }
    virtual EventMap getBaseEventMap() { return {}; }
    virtual EventMap getExtraEventMap() { return {}; }

    /// The method takes (const Value& data), (data, SlotEventManager::Event&), or no arguments.
    template <class T, class... Args>
    Ear on(std::string_view event, void (T::*method)(Args...), int priority = kUsualPriority)
    {
        auto handler = [this, method](const Value& data, SlotEventManager::Event& happened) {
            auto* self = static_cast<T*>(this);
            if constexpr (sizeof...(Args) == 0)
                (self->*method)();
            else if constexpr (sizeof...(Args) == 1)
                (self->*method)(data);
            else
                (self->*method)(data, happened);
        };
        return {std::string(event), handler, priority};
    }
    static EventMap mergeEventMap(EventMap baseMap, const EventMap& extraMap);
    /// Listens to these until the group is removed. A group of that name takes the place of an earlier one.
    void registerEventMap(const EventMap& eventMap, const std::string& groupName);
    void unregisterEventGroup(const std::string& groupName);
    void dispatchEvent(std::string_view eventName, const Value& data = {}) const;
    /// As SlotUIManager::delayCallBack, but skipped if the module has ended by then.
    void delayCallBack(double delay, std::function<void()> callback, int tag = 0) const;

    SlotDataManager& slotDataManager;
    SlotUIManager& slotUIManager;
    SlotAudioManager& slotAudioManager;

private:
    Handle<BaseSlotControl> mainCtl_;
    Handle<SlotEventManager> eventManager_;
    std::vector<std::shared_ptr<ThemeComponent>> components_;
    std::map<std::string, std::vector<SlotEventManager::Registration>> eventGroups_;
    bool isDestroyed_ = false;
};

/*
 * Runs a theme module from construction to end. The constructor takes the shared managers and the
 * controller's event bus, attach() puts the listeners on the bus, and init() and destroy() pass
 * from the module to its components. Registrations are kept by group name, so one group can be
 * replaced or removed while the others go on listening.
 */
#include "src/SlotGameTheme/core/BaseThemeModule.h"

#include "src/SlotGameTheme/core/BaseSlotControl.h"

BaseThemeModule::BaseThemeModule(BaseSlotControl& mainCtl)
    : slotDataManager(SlotDataManager::getInstance()), slotUIManager(SlotUIManager::getInstance()),
      slotAudioManager(SlotAudioManager::getInstance()), mainCtl_(mainCtl),
      eventManager_(mainCtl.getEventManager())
{
}

BaseSlotControl& BaseThemeModule::getMainCtl() const
{
    return *mainCtl_;
}

void BaseThemeModule::attach()
{
    registerEventMap(getEventMap(), "base");
}

void BaseThemeModule::addComponent(std::shared_ptr<ThemeComponent> component)
{
    components_.push_back(std::move(component));
}

void BaseThemeModule::init()
{
    onInit();
    // A component's init() must not add another component, since growing the vector can invalidate
    // this loop.
    for (const auto& component : components_) component->init();
}

void BaseThemeModule::destroy()
{
    if (isDestroyed_) return;
    // Set before any cleanup, so a destroy() called from within onDestroy() returns at once.
    isDestroyed_ = true;
    onDestroy();
    // The last component added ends first, so it can still use those added before it.
    for (auto component = components_.rbegin(); component != components_.rend(); ++component)
        (*component)->destroy();
    if (eventManager_) eventManager_->unregistTarget(*this);
}

BaseThemeModule::EventMap BaseThemeModule::mergeEventMap(EventMap baseMap, const EventMap& extraMap)
{
    // Nothing is merged by name: an event in both maps gets both handlers.
    baseMap.insert(baseMap.end(), extraMap.begin(), extraMap.end());
    return baseMap;
}

void BaseThemeModule::registerEventMap(const EventMap& eventMap, const std::string& groupName)
{
    unregisterEventGroup(groupName);
    for (const Ear& ear : eventMap)
        eventGroups_[groupName].push_back(eventManager_->regist(ear.event, ear.handler, this, ear.priority));
}

void BaseThemeModule::unregisterEventGroup(const std::string& groupName)
{
    // An unknown name creates an empty group here, which the next line erases.
    for (const auto& registration : eventGroups_[groupName]) eventManager_->unregist(registration);
    eventGroups_.erase(groupName);
}

void BaseThemeModule::dispatchEvent(std::string_view eventName, const Value& data) const
{
    if (eventManager_) eventManager_->dispatch(eventName, data);
}

void BaseThemeModule::delayCallBack(double delay, std::function<void()> callback, int tag) const
{
    auto call = [self = Handle<const BaseThemeModule>(*this), callback = std::move(callback)] {
        if (self && !self->isDestroyed()) callback();
    };
    slotUIManager.delayCallBack(delay, call, tag);
}

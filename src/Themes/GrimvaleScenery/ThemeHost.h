#pragma once

#include "engine/core/Singles.h"
#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The scenery's host on the slot framework.
class ThemeHost : public Object, public SceneryHost, public Single<ThemeHost> {
public:
    Node& scene() const override;
    const ThemeArt& art() const override;
    double headroom() const override;
    Value config(std::string_view key) const override;
    void playSound(std::string_view name, bool loop = false) const override;
    void stopSound(std::string_view name) const override;
    void playMusic(std::string_view name) const override;
    void stopMusic() const override;

private:
    friend class ::Singles;
};

/// Puts a part of the scenery into the running theme.
template <class Part, class... Args>
Handle<Part> addScenery(Args... args)
{
    const ThemeHost& host = ThemeHost::getInstance();
    return host.scene().attach(std::make_shared<Part>(host, std::move(args)...));
}

} // namespace grimvale

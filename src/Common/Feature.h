#pragma once

#include "src/Common/Entrance.h"

#include <typeinfo>

/// Base of Feature; lists all features for the start of the application.
class AnyFeature {
public:
    /// A module for each feature, in the order of their controllers' names.
    static std::vector<Entrance::Module> modules();

protected:
    AnyFeature(const std::type_info& controller, void (*make)());
};

/// One line beside a controller creates it at startup, after the core, so that it receives every reply:
///
///     const Feature<RaffleControl> raffleFeature;
template <class Control>
class Feature : public AnyFeature {
public:
    Feature() : AnyFeature(typeid(Control), [] { Control::getInstance(); }) {}
};

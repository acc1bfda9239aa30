#pragma once

#include "src/Common/Entrance.h"

#include <typeinfo>

/// Base of Feature, for the start list.
class AnyFeature {
public:
    /// A module for each feature, in the order of their controllers' names.
    static std::vector<Entrance::Module> modules();

protected:
    AnyFeature(const std::type_info& controller, void (*make)());
};

/// One line beside a controller has it made at the start, after the core, so that it hears every reply:
///
///     const Feature<RaffleControl> raffleFeature;
template <class Control>
class Feature : public AnyFeature {
public:
    Feature() : AnyFeature(typeid(Control), [] { Control::getInstance(); }) {}
};

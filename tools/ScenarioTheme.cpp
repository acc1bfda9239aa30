#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "tools/Scenario.h"

#include <stdexcept>

namespace {

void visit(Scenario&, Scenario::Line& line)
{
    int themeid = static_cast<int>(line.number());
    if (!ThemeEntrance::getInstance().enterTheme(themeid)) throw std::runtime_error("there is no such theme");
}

const bool areAdded = [] {
    Scenario::addStep("visit", "visit THEME: enters a slot theme, as a tap on its icon does", visit);
    return true;
}();

} // namespace

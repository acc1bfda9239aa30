/*
 * Hands the mini-game rules' token ratios to the activity tables by reference.
 */
#include "rules/MiniGame/TokenCurve.h"
#include "src/Systems/Activity/ActivityTables.h"

const std::map<int, double>& ActivityTables::ActTokenDict()
{
    return TokenCurve::ratios();
}

/*
 * Checks that the trace of a caught error names its thrower, which is kept out of line to have its
 * own frame.
 */
#include "engine/core/CallStack.h"
#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>

__attribute__((noinline)) void throwFromHere()
{
    throw std::runtime_error("broken");
}

TEST(CallStack, tellsWhereAnErrorWasThrown)
{
    errors::guard("test", throwFromHere);
    EXPECT_NE(CallStack::ofError().find("throwFromHere"), std::string::npos) << CallStack::ofError();
}

/*
 * Checks that classes registered by static entries are found by path and made with the data given,
 * and that a packaged one is found once the package test accepts its package.
 */
#include "src/Common/ClassRegistry.h"
#include "engine/scene/Node.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<Object> makeNamed(const Value& data, const Once<>&)
{
    auto node = std::make_shared<Node>();
    node->setName(data["name"].text());
    return node;
}

const ClassRegistry::Entry own("Test/Dialog", makeNamed);
const ClassRegistry::Entry packaged("activities/test", "Controller/Dialog", makeNamed);

TEST(ClassRegistry, findsClassesByPathWhileTheirPackageIsThere)
{
    // The leading `src/` is no part of the registered name.
    EXPECT_EQ(ClassRegistry::create<Node>("src/Test/Dialog", {{"name", "made"}})->name(), "made");
    // The entry exists, but what it makes is a Node and no Component.
    EXPECT_EQ(ClassRegistry::create<Component>("Test/Dialog"), nullptr);
    EXPECT_EQ(ClassRegistry::create("Test/Missing"), nullptr);

    const char* path = "activities/test/src64/Controller/Dialog";
    EXPECT_FALSE(ClassRegistry::has(path));
    ClassRegistry::setPackageTest([](const std::string& package) { return package == "activities/test"; });
    EXPECT_TRUE(ClassRegistry::has(path));
    // The test function is shared by the whole process, so it is taken out again.
    ClassRegistry::setPackageTest(nullptr);
}

} // namespace

// Linked into a module together with RunTests, so that it has a result to tell.

#include <gtest/gtest.h>

TEST(InModule, Passes) {}

TEST(InModule, FailsOnPurpose)
{
    throw 0;
}

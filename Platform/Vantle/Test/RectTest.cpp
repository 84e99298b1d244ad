#include "Platform/Vantle/Rect.h"

#include <gtest/gtest.h>


TEST(Rect, IsEmpty) { EXPECT_TRUE(Vtl::CRect().IsEmpty()); }

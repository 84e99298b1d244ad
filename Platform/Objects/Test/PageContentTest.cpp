#include "Platform/Objects/PageContent.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Vtl::CPtr;

TEST(PageContent, GetVertWordFragments)
{
    const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, 100, 100), 300);
    for (const CSRect& rect : {CSRect(0, 0, 10, 50), CSRect(40, 40, 50, 60), CSRect(80, 0, 90, 50)})
        content->VertWordFragments->Add(new CWordFragment(rect));
    // An L that leaves out the middle of its bounding rectangle.
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRects({{5, 0, 10, 100}, {0, 90, 100, 100}});
    const auto found = content->GetVertWordFragments(*region);
    ASSERT_EQ(found->Size(), 1);
    EXPECT_EQ((*found)[0], (*content->VertWordFragments)[0]);
}

TEST(PageContent, RefusesPagesThatDontFit)
{
    EXPECT_EQ(ThrownError([] { CPageContent(CSRect(0, 0, 40000, 100), 300); }), "InternalError");
    EXPECT_EQ(ThrownError([] { CPageContent(CSRect(0, 0, 100, 100), 71); }), "InternalError");
}

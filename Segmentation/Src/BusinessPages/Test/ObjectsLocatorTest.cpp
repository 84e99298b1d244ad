/*
 * Checks that CBusinessLetterObjectsLocator asks the registered image locator anew on each call,
 * unless its cache of located objects exists and covers the place. The fixture registers a
 * counting locator before the test and the usual one again after it, so the count tells real
 * searches from answers out of the cache.
 */
#include "BusinessPages/BusinessLetterObjectsLocator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Finds two seals wherever it is asked.
class CCountingLocator final : public CObjectsOnImageLocator {
public:
    void LocateOnRect(
        const Vtl::CPtr<Image::IImage>&, const Vtl::CRect&, Vtl::CArray<CLocatedObject>& result) const override
    {
        ++Count;
        result = {{{100, 100, 300, 300}, CClassificationTarget(Vtl::UnicodeStr(PO_Seal)), CQuality(800)},
            {{600, 100, 800, 300}, CClassificationTarget(Vtl::UnicodeStr(PO_Seal)), CQuality(700)}};
    }
    mutable int Count = 0;
};

class CObjectsLocator : public testing::Test {
protected:
    void SetUp() override { CClassifiersManager::GetObject()->Register(family, name, Counting); }
    void TearDown() override { CClassifiersManager::GetObject()->Register(family, name, usual); }

    const Vtl::CPtr<const CCountingLocator> Counting = new CCountingLocator;

private:
    const Vtl::CUnicodeString family = u"LocateBusinessObjects", name = u"Locator";
    // Read while the fixture is constructed, so before SetUp registers Counting under the same
    // names. It needs family and name, which must stay declared above it.
    const Vtl::CPtr<const IModel> usual = CClassifiersManager::GetObject()->GetObjectsOnImageLocator(family, name);
};

}

TEST_F(CObjectsLocator, EachPlaceIsSearchedOnceWhileAnalysesRun)
{
    const CPagePtr page = ::Test::CreateBlankPage(), other = ::Test::CreateBlankPage();
    const CBusinessLetterObjectsLocator locator(page);
    EXPECT_EQ(locator.Locate({0, 0, 500, 500}).Size(), 2);
    EXPECT_EQ(locator.Locate({0, 0, 500, 500}).Size(), 2);
    EXPECT_EQ(Counting->Count, 2);

    CBusinessLetterObjectsLocator::CreateLocatedObjectsCache();
    EXPECT_EQ(locator.Locate({0, 0, 500, 500}).Size(), 2);
    // It lies inside {0, 0, 500, 500}, so the cache answers and the count stays at 3.
    const auto within = locator.Locate({200, 200, 500, 500}); // only the first seal reaches into it
    ASSERT_EQ(within.Size(), 1);
    EXPECT_EQ(within[0].Rect, (Vtl::CRect{100, 100, 300, 300}));
    EXPECT_EQ(locator.Locate({300, 300, 500, 500}).Size(), 0); // it ends there
    EXPECT_EQ(Counting->Count, 3);
    // One pixel wider than the place searched, so it is searched anew, as is the old rectangle on
    // another page: 3 + 2 = 5.
    EXPECT_EQ(locator.Locate({0, 0, 501, 500}).Size(), 2);
    EXPECT_EQ(CBusinessLetterObjectsLocator(other).Locate({0, 0, 500, 500}).Size(), 2);
    EXPECT_EQ(Counting->Count, 5);
    CBusinessLetterObjectsLocator::DestroyLocatedObjectsCache();
}

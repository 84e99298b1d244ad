/*
 * Checks how a reading with ordinary tables fares against one that sees two tables side by side.
 * The rival comes first in the vote, so 32 speaks for its single table and -32 for the twins. All
 * cases share one context and one comparator, and differ in the rival's tables or in what encloses
 * them.
 */
#include "Comparison/Tables/TwinTablesComparator.h"
#include "Comparison/Test/MadeInstances.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/Test/PlacedTable.h"
#include "Tables/TwinTablesDocumentModelObject.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

Vtl::CPtr<const CTableStructure> place(const CSRect& rect)
{
    const auto table = ::Test::PlaceTable(::Test::CPlacedPage(), rect);
    table->SetQuality(CQuality::BestQuality);
    return table;
}

}

TEST(OneTableVsTwinTables, ASingleGoodTableBeatsTwinsAndTwinsBeatAllElse)
{
    const auto context = ContextOf();
    const auto table = [&](const CSRect& rect, int quality = 1024) -> Vtl::CPtr<const CDocumentModelObject> {
        return new CTableDocumentModelObject({place(rect), CQuality(quality)}, context.PageObjects);
    };
    // The twins meet at x 300, and together they take 400 by 100 pixels. A rival table over the
    // left one alone covers half of that, which isn't enough to win.
    const CSRect left(100, 100, 300, 200), right(300, 100, 500, 200), both = left | right;
    const auto twins = MakeInstance(context, 500,
        {.Kind = DMK_TwinTablesModel,
            .Objects = {new CTwinTablesDocumentModelObject(place(left), place(right), context.PageObjects)}});

    const auto withTables = [&](const CDocumentModelObjects& tables) {
        return MakeInstance(context, 500, {.Objects = tables});
    };
    // The table is the same good one in both cases, so the kind of the enclosing page alone turns
    // the vote from -32 to 32.
    const auto withPart = [&](TDocumentModelKind kind) {
        return MakeInstance(context, 500, {.Kind = kind, .Parts = {withTables({table(both)})}});
    };
    // 50 by 100 pixels are exactly an eighth of the 400 by 100 of both tables. One more pixel of
    // width passes the limit, and the extra table then costs the rival its win.
    const CSRect eighth(100, 100, 150, 200), more(100, 100, 151, 200);
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> rival;
        int vote;
    } cases[] = {
        {"one good table", withTables({table(both)}), 32},
        {"one of half the quality", withTables({table(both, 512)}), 0},
        {"one over half of the place", withTables({table(left)}), 0},
        {"two tables", withTables({table(left), table(right)}), -32},
        {"another that covers an eighth", withTables({table(both), table(eighth)}), 32},
        {"another that covers more", withTables({table(both), table(more)}), -32},
        {"no table", withTables({}), -32},
        {"a table in an incut", withPart(DMK_SingleColumnModel), -32},
        {"a table between running titles", withPart(DMK_RunningTitlesModel), 32},
        {"twins, too", twins, 0},
    };
    const CInstancesComparatorByPenalty<PenalizeTwinTables> comparator(context);
    for (const auto& [what, rival, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *rival, *twins), vote) << what;
    // A good table earns nothing by itself: there must be twins on the other side.
    EXPECT_EQ(GetVote(comparator, *withTables({table(both)}), *withTables({})), 0) << "without twins";
}

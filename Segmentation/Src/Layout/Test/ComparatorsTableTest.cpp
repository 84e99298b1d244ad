/*
 * Checks that comparators treat both sides of a pair alike: swapping two instances must turn the
 * sign of the vote, and an instance against itself must give 0. Three drawn pages are read by the
 * enabled models one at a time, and the pairs of their proposals then go through each row of the
 * table.
 */
#include "Comparison/ComparatorsTable.h"
#include "Layout/PageModels.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/RuledTable.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

constexpr int resolution = 150;

void drawArticle(CCanvas& page)
{
    page.DrawText(30, 25, "Orchards and chapels");
    page.DrawColumn(30, 190, 60, 20, 13);
    page.DrawColumn(210, 370, 60, 8, 13);
    page.Paint(
        220, 180, 360, 270, [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 0; });
    ::Test::DrawRuledTable(page, {30, 340, 370, 440, 6, 4});
    page.DrawText(195, 480, "17");
}

void drawForm(CCanvas& page)
{
    const char* const keys[] = {"Name:", "Street:", "Town:", "Country:", "Telephone:", "Profession:"};
    page.DrawText(120, 40, "Registration form", {.Size = 14});
    for (int i = 0; i < 18; ++i) {
        // The six keys come round three times in the 18 rows.
        page.DrawText(30, 80 + i * 20, keys[i % std::size(keys)]);
        page.DrawText(150, 80 + i * 20, i % 5 == 3 ? "" : "Harbour Trading Company");
    }
}

void drawNumberedLines(CCanvas& page)
{
    for (int line = 0; line < 30; ++line)
        page.DrawText(30, 40 + 14 * line, std::to_string(line + 1));
    page.Fill(50, 0, 51, 500);
    page.DrawColumn(60, 370, 40, 30, 14);
}

// By all models that have something to offer.
CDocumentModelInstances readAllWays(const CDocumentModelContext& context)
{
    CDocumentModelInstances instances;
    for (const CPageModel& model : GetPageModels()) {
        if (!context.IsEnabled(model.Kind))
            continue;
        // A copy for each model, so that just its own kind is missing. In the real contest the
        // earlier kinds would be gone too, but here each model may nest all the others.
        CDocumentModelContext rest = context;
        rest.EnabledModels -= model.Kind;
        const auto generator = model.Create(/*isOnlyModel*/ false);
        generator->Initialize(rest);
        while (const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality))
            instances.Add(instance);
    }
    return instances;
}

}

TEST(ComparatorsTable, VotesTurnWithThePair)
{
    for (const auto draw : {drawArticle, drawForm, drawNumberedLines}) {
        CCanvas page(400, 500, resolution);
        draw(page);
        CDocumentModelContext context = ::Test::MakeContext(page);
        context.EnabledModels -= CDocumentModelKinds{DMK_RtlModel, DMK_CjkModel}; // they only turn the page
        const CDocumentModelInstances instances = readAllWays(context);
        for (const CComparatorRow& row : GetComparatorsTable()) {
            SCOPED_TRACE(row.PairFeature);
            const auto comparator = row.Create(context, {400, 500});
            for (const auto& first : instances) {
                EXPECT_EQ(comparator->Compare({*first, *first}), 0);
                // A vote of 2 for one order demands -2 for the other. The inner loop meets both
                // orders of a pair, and also the pair of an instance with itself.
                for (const auto& second : instances)
                    EXPECT_EQ(comparator->Compare({*first, *second}), -comparator->Compare({*second, *first}));
            }
        }
    }
}

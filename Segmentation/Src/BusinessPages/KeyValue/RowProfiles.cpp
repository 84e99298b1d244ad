/*
 * Turns the lines and vertical rules of a page into five histograms over its rows, which differ in
 * the columns they look at. One pass over the lines and one over the rules feed the builders
 * together; a builder checks by columns whether an object counts and adds its weight to the rows
 * it covers.
 */
#include "BusinessPages/KeyValue/RowProfiles.h"

#include "BusinessPages/KeyValue/KeyValueText.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Counts what stands in some of the page's columns.
class CRowProfileBuilder {
public:
    // A line that shares no more than maxStray columns doesn't count.
    CRowProfileBuilder(const CSRect& pageRect, CSInterval columns, int maxStray = 0)
        : top(pageRect.top), columns(columns), maxStray(maxStray), profile(GetRows(pageRect))
    {
    }

    // With the default maxStray of 0 one shared column is enough. The crossing profile takes its
    // tolerance from the text, so line ends that stray a little into the gap don't fill it.
    void AddLine(const CSRect& line, int weight)
    {
        if (GetOverlap(GetColumns(line), columns) > maxStray)
            profile.Add(GetRows(line), weight);
    }
    void AddRule(const CSRect& rule)
    {
        constexpr int weight = 8;
        if (Intersects(GetColumns(rule), columns))
            profile.Add(GetRows(rule), weight);
    }
    CRowProfile Build() const { return {top, profile.Build()}; }

private:
    const int top;
    const CSInterval columns;
    const int maxStray;
    CProfileBuilder profile;
};

}

CRowProfiles BuildRowProfiles(const CKeyValueText& text, const CSRect& gap)
{
    const CSRect& rect = text.Rect;
    const int point = PointsToPixels(1, text.GetContent().GetResolution());
    CRowProfileBuilder crossing(rect, GetColumns(gap), text.GetMaxStray()),
        gapRules(rect, {gap.left - point, gap.right + point}), keys(rect, {rect.left, gap.left}),
        values(rect, {gap.right, rect.right}), inner(rect, {rect.left + text.LineHeight, rect.right - text.LineHeight});

    for (const CLineFragment* line : *text.Lines) {
        const CSRect& lineRect = line->GetRect();
        // A line has to lie wholly in the region, while a rule below needs only to meet it.
        if (!text.Region->ContainsRect(lineRect))
            continue;
        const int weight = InterpolateByQuality(0, 4 * lineRect.Width(), line->GetTextQuality());
        for (CRowProfileBuilder* profile : {&crossing, &keys, &values, &inner})
            profile->AddLine(lineRect, weight);
    }
    for (const CBlackSeparator* rule : CollectObjectsInRect(*text.GetContent().BlackSeparators[1], rect)) {
        if (!text.Region->IntersectsRect(rule->GetRect()))
            continue; // the frame of an incut
        for (CRowProfileBuilder* profile : {&crossing, &gapRules, &keys, &values, &inner})
            profile->AddRule(rule->GetRect());
    }
    return {.Gap = crossing.Build(),
        .GapRules = gapRules.Build(),
        .Keys = keys.Build(),
        .Values = values.Build(),
        .Inner = inner.Build()};
}

}

#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"

#include "TableGrid/SplitPoints/DrawnSplitPoints.h"
#include "TableGrid/SplitPoints/RowGapsFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

// A short or underlining rule belongs to a text and parts no rows. It is set aside at first; where it turns out to
// continue a split point that others have made, it is a piece of that one.

namespace Velmora {

CHorzTableSplitPointsExtractor::CHorzTableSplitPointsExtractor(const CSRect& tableRect, const CPageContent& content,
    const CLineFragments& lines, const CSeparatorVariants& separators, int lineHeight,
    const CHorzTableSplitPointsOptions& options)
    : tableRect(tableRect),
      content(content),
      lines(lines),
      separators(separators),
      lineHeight(lineHeight > 0 ? lineHeight : PointsToPixels(8, content.GetResolution())),
      options(options),
      underlineExpert(content)
{
}

CSplitPoints CHorzTableSplitPointsExtractor::Extract() const
{
    CSplitPoints splitPoints = extractExplicit();
    if (!options.IsExplicitOnly)
        splitPoints.AppendArray(extractWhite(splitPoints.Size()));
    return splitPoints;
}

CSplitPoints CHorzTableSplitPointsExtractor::extractExplicit() const
{
    CSplitPoints found = CreateZoneEdges(*content.InvertedZones, tableRect, false);
    CSeparatorVariants setAside;
    for (const CSeparatorVariant separator : separators) {
        if (separator.IsVertical() || separator.IsWhite() || !Intersects(separator.GetRect(), tableRect))
            continue;
        if (belongsToText(separator))
            setAside.Add(separator);
        else
            addSplitPoints(separator, found);
    }

    CSplitPoints splitPoints;
    for (const TSplitPointType type :
        {SPT_BlackSeparator, SPT_DottedSeparator, SPT_GradientSeparator, SPT_ObjectLine}) {
        CSplitPoints ofType = SelectSplitPointsOfType(found, type);
        MergeNeighbours(ofType);
        if (type == SPT_BlackSeparator) {
            for (const auto& splitPoint : ofType)
                addDashes(*splitPoint);
        }
        splitPoints.AppendArray(ofType);
    }
    MergeNeighbours(splitPoints);

    CSplitPoints readmitted;
    for (const CSeparatorVariant separator : setAside) {
        if (continuesSplitPoint(separator, splitPoints))
            addSplitPoints(separator, readmitted);
    }
    if (!readmitted.empty()) {
        splitPoints.AppendArray(readmitted);
        MergeNeighbours(splitPoints);
    }
    return splitPoints;
}

bool CHorzTableSplitPointsExtractor::belongsToText(CSeparatorVariant separator) const
{
    const int width = separator.GetWidth();
    if (width < (options.IsSourceText ? 2 : 3) * lineHeight)
        return true;

    const CSRect rect = separator.GetRect() & tableRect;
    const auto collectTexts = [&](const CLines& found) {
        Vtl::CArray<CTextRectInfo> texts;
        for (const CLineFragment* line : found)
            texts.Add({line->GetRect(), line->GetWordFragments()});
        return texts;
    };
    if (width < tableRect.Width() / 2) {
        const CLines near = CollectObjectsInRect(lines, Inflated(rect, 0, 4 * rect.Height()));
        if (underlineExpert.FindWholeUnderlinedRect(separator, collectTexts(near)) != -1)
            return true;
        const auto isCrossed = [&](const CLineFragment* line) {
            return Intersects(line->GetRect(), separator.GetRect());
        };
        if (separator.IsGradient() && separator.GetQuality() < 716 && std::ranges::any_of(near, isCrossed))
            return true;
    }
    if (separator.IsOneOf(SK_Ruled)) {
        const CSRect strip(tableRect.left, rect.top - rect.Height(), tableRect.right, rect.bottom + rect.Height());
        if (underlineExpert.FindUnderlinedRect(separator, collectTexts(CollectObjectsInRect(lines, strip))) != -1)
            return true;
    }
    return separator.IsDotted() && !options.IsSourceText && isTextLike(separator.GetDottedSeparator());
}

// The dots are rather letters when they are large or far apart.
bool CHorzTableSplitPointsExtractor::isTextLike(const CDottedSeparator& separator) const
{
    const int period = separator.CalculateDotPeriod();
    if (period == -1 || period > lineHeight)
        return true;
    const auto isLarge = [&](const auto& dot) {
        return 2 * std::min(dot->GetRect().Width(), dot->GetRect().Height()) > lineHeight;
    };
    return separator.Dots->Size() < 3 * std::ranges::count_if(*separator.Dots, isLarge);
}

// Its rows are the text inside, and what parts them are its edges.
bool CHorzTableSplitPointsExtractor::isFilledBand(const CBlackSeparator& separator) const
{
    if (!separator.RasterInfo || separator.EstimateThickness() <= lineHeight)
        return false;
    const CSRect rect = separator.GetRect() & tableRect, surroundings = Inflated(tableRect, lineHeight, lineHeight);
    return std::ranges::any_of(CollectObjectsInHorzStrip(lines, rect.top, rect.bottom),
        [&](const CLineFragment* line) { return Contains(surroundings, line->GetRect()); });
}

void CHorzTableSplitPointsExtractor::addSplitPoints(CSeparatorVariant separator, CSplitPoints& splitPoints) const
{
    const auto add = [&](const CSplitPointPiece& piece) {
        AddSplitPointInTable(tableRect, false, piece, separator.GetQuality(), splitPoints);
    };
    if (separator.IsBlack() && isFilledBand(separator.GetBlackSeparator())) {
        for (const int edge : {separator.GetTop(), separator.GetBottom()})
            add(CreateEdgePiece(separator.GetRect(), false, edge, SPT_GradientSeparator));
        return;
    }
    // It is known only from a drawing of the source document.
    const bool isUnseen = separator.IsGradient() && separator.GetSeparator().XInfo != nullptr &&
                          separator.GetGradientSeparator().Strength == -1;
    if (!isUnseen)
        add(CreateSplitPointPiece(separator));
}

bool CHorzTableSplitPointsExtractor::continuesSplitPoint(
    CSeparatorVariant separator, const CSplitPoints& splitPoints) const
{
    const auto touches = [&](const auto& splitPoint) {
        return GetVertGap(splitPoint->GetRect(), separator.GetRect()) == 0;
    };
    const auto found = std::ranges::find_if(splitPoints, touches);
    if (found == splitPoints.end() || std::any_of(found + 1, splitPoints.end(), touches))
        return false;
    return GetHorzOverlap(separator.GetRect(), (*found)->GetRect()) >= separator.GetWidth() / 4 ||
           isDashAtVerticalRule(separator.GetRect());
}

// Where a rule is broken by vertical ones, its short ends may have been taken for marks.
void CHorzTableSplitPointsExtractor::addDashes(CSplitPoint& splitPoint) const
{
    const CSInterval rows = GetRows(splitPoint.GetRect());
    const CSRect strip(tableRect.left, rows.start, tableRect.right, rows.end);
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, strip)) {
        const CSRect& rect = word->GetRect();
        if (rect.top + 1 < rows.end && rows.start < rect.bottom - 1 && word->TextQuality <= 204 &&
            isDashAtVerticalRule(rect))
            splitPoint.AddPiece({rect, SPT_Dash});
    }
}

bool CHorzTableSplitPointsExtractor::isDashAtVerticalRule(const CSRect& rect) const
{
    if (rect.Height() > lineHeight / 2 || rect.Width() < lineHeight || rect.Width() > 4 * lineHeight)
        return false;
    const int minOverhang = lineHeight / 3;
    return std::ranges::any_of(CollectSeparatorVariantsInRect(content, Inflated(rect, std::max(1, lineHeight / 4), 0),
                                   true, SK_Black | SK_Gradient),
        [&](CSeparatorVariant rule) {
            return rect.top - rule.GetTop() >= minOverhang && rule.GetBottom() - rect.bottom >= minOverhang;
        });
}

CSplitPoints CHorzTableSplitPointsExtractor::extractWhite(int explicitCount) const
{
    const CRowGapsFinder finder(tableRect, collectWords(), lineHeight);
    CIntervals gaps = finder.Find();
    if (options.IsSingleTableMode && gaps.Size() > 2 * explicitCount + 1)
        finder.SplitHighGaps(gaps);
    CSplitPoints splitPoints;
    for (const CSInterval gap : gaps) {
        AddSplitPointInTable(
            tableRect, false, {MakeRect(GetColumns(tableRect), gap, false), SPT_WhiteGap}, CQuality(778), splitPoints);
    }
    return splitPoints;
}

Vtl::CArray<CSRect> CHorzTableSplitPointsExtractor::collectWords() const
{
    Vtl::CArray<CSRect> words;
    if (options.IsDottedRowsMode) {
        for (const CDottedSeparator* dots : CollectObjectsInRect(*content.DottedSeparators[false], tableRect)) {
            if (dots->GetRect().Width() >= 2 * lineHeight)
                words.Add(dots->GetRect());
        }
    }
    for (const CLineFragment* line : CollectObjectsInRect(lines, tableRect)) {
        for (const auto& word : line->GetWordFragments())
            words.Add(word->CalculateRoughKernelRect());
    }
    if (options.IsDottedRowsMode) {
        // A row of dots counts like a row of text.
        for (CSRect& word : words) {
            if (word.Height() < lineHeight / 3)
                word = Inflated(word, 0, (lineHeight - word.Height()) / 2);
        }
    }
    return words;
}

}

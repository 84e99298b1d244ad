/*
 * Drawn lines and the edges of inverted zones are sorted by type, merged within each type and
 * weighted by their height; white gaps come from a separate search and lose quality for the marks
 * in them. Dotted separators that look more like text do not become split points but are handed to
 * the profile search. Both kinds are then put in one order by position, because the last step
 * judges a gap by the widths of its direct neighbours, drawn ones included.
 */
#include "TableGrid/SplitPoints/VertTableSplitPointsExtractor.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Sort.h"
#include "TableGrid/SplitPoints/DrawnSplitPoints.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

static CSeparatorVariants selectWhite(const CSeparatorVariants& separators)
{
    CSeparatorVariants white;
    std::ranges::copy_if(separators, std::back_inserter(white), &CSeparatorVariant::IsWhite);
    return white;
}

// A height that is not positive, such as -1, is replaced on its own by 8 points for lines or 6 for
// kernels; at 300 dpi 8 points are about 33 pixels. The thresholds of the search are fractions and
// multiples of the line height, so it must not stay unknown. The separators are held by reference
// and have to outlive the extractor.
CVertTableSplitPointsExtractor::CVertTableSplitPointsExtractor(const CSRect& tableRect,
    const Corvaine::IPageObjects& page, const CLineFragments& lines, const CSeparatorVariants& separators,
    int lineHeight, int kernelHeight, const CTableColumns& tableColumns, bool isWordProfileMode)
    : separators(separators),
      search{.TableRect = tableRect,
          .Content = *page.GetContent(),
          .Lines = lines,
          .TableColumns = tableColumns,
          .WhiteSeparators = selectWhite(separators),
          .LineHeight = lineHeight > 0 ? lineHeight : PointsToPixels(8, page.GetContent()->GetResolution()),
          .KernelHeight = kernelHeight > 0 ? kernelHeight : PointsToPixels(6, page.GetContent()->GetResolution()),
          .IsSourceText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source,
          .IsHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
          .IsWordProfileMode = isWordProfileMode}
{
}

CSplitPoints CVertTableSplitPointsExtractor::Extract() const
{
    constexpr int maxLinesForProfile = 10000;
    CSeparatorVariants textDots;
    // Has to run before the search for gaps, as it fills the dots that the profile search reads.
    CSplitPoints splitPoints = extractExplicit(textDots);
    const CSplitPoints gaps =
        search.Lines.Size() <= maxLinesForProfile ? FindGapsByProfile(search, textDots) : FindGapsByWhiteRects(search);
    for (const auto& gap : gaps)
        gap->SetQuality(gap->GetQuality() * RateMarksInGap(search, *gap));
    splitPoints.AppendArray(gaps);
    // The gaps were appended behind the drawn ones; rateWidths takes the entries before and after
    // a gap as its neighbours and so needs this order.
    Vtl::QuickSort(splitPoints, ByPosition);
    rateWidths(splitPoints);
    return splitPoints;
}

CSplitPoints CVertTableSplitPointsExtractor::extractExplicit(CSeparatorVariants& textDots) const
{
    CSplitPoints found = CreateZoneEdges(*search.Content.InvertedZones, search.TableRect, true);
    for (const CSeparatorVariant separator : separators) {
        if (!separator.IsVertical() || separator.IsWhite() || !Intersects(separator.GetRect(), search.TableRect))
            continue;
        if (separator.IsDotted() && !isRowOfDots(separator.GetDottedSeparator()))
            textDots.Add(separator);
        else
            addSplitPoint(separator, found);
    }

    // The height at which a line of the type no longer loses quality; the factor rises from half
    // of it. At a line height of 30 a black one is rated between 30 and 60 pixels, a dotted one
    // between 120 and 240.
    const struct {
        TSplitPointType type;
        int clearLength; // in line heights
    } kinds[] = {{SPT_BlackSeparator, 2}, {SPT_GradientSeparator, 5}, {SPT_DottedSeparator, 8}, {SPT_ObjectLine, 3}};
    CSplitPoints splitPoints;
    for (const auto& [type, clearLength] : kinds) {
        CSplitPoints ofType = SelectSplitPointsOfType(found, type);
        MergeNeighbours(ofType);
        if (type == SPT_BlackSeparator) {
            // A broad or a double rule, found as two.
            MergeNeighbours(
                ofType, {.Distance = search.LineHeight, .OnlySideBySide = true, .MaxQuality = CQuality(921)});
            // The wider pass may have brought joined rules close to others, so the ordinary merge
            // runs once more.
            MergeNeighbours(ofType);
        }
        for (const auto& splitPoint : ofType) {
            // Dashes are added before the height is rated, so that they can count towards it.
            if (type != SPT_ObjectLine)
                addDashes(*splitPoint);
            const int limit = clearLength * search.LineHeight;
            splitPoint->SetQuality(
                splitPoint->GetQuality() * CalculateAscendingQuality(splitPoint->GetRect().Height(), limit / 2, limit));
        }
        splitPoints.AppendArray(ofType);
    }
    return splitPoints;
}

void CVertTableSplitPointsExtractor::addSplitPoint(CSeparatorVariant separator, CSplitPoints& splitPoints) const
{
    const int height = separator.GetHeight(), tableHeight = search.TableRect.Height();
    CQuality quality = separator.GetQuality();
    // A short black one is dropped up to quality 512, and above that mixed in equal parts with the
    // worst quality, so it never enters at its full value.
    if (separator.IsBlack() && height <= 2 * search.LineHeight) {
        // It may be a letter.
        if (quality <= 512)
            return;
        quality = CQuality::CombineQualities(CQuality::WorstQuality, 1, quality, 1);
    }
    if (separator.IsGradient() && separator.GetSeparator().XInfo != nullptr)
        quality = quality * CalculateAscendingQuality(height, tableHeight / 2, tableHeight);
    AddSplitPointInTable(search.TableRect, true, CreateSplitPointPiece(separator), quality, splitPoints);
}

// And not letters below each other, which are as far apart as lines, or as high.
bool CVertTableSplitPointsExtractor::isRowOfDots(const CDottedSeparator& separator) const
{
    const int lineHeight = search.LineHeight;
    // A very thin row of the best quality needs no look at its dots: at a line height of 40 that
    // is less than 5 pixels wide.
    if (separator.Quality == CQuality::BestQuality && separator.GetRect().Width() < lineHeight / 8)
        return true;
    const int period = separator.CalculateDotPeriod();
    // At a line height of 40, periods from 41 to 119 pixels are taken for lines of text; closer or
    // wider dots go on to the next test. No period, -1, also counts as text.
    if (period == -1 || (lineHeight < period && period < 3 * lineHeight))
        return false;
    const auto isHigh = [&](const auto& dot) {
        const int height = dot->GetRect().Height();
        return lineHeight / 2 < height && height < 2 * lineHeight;
    };
    // At most a third of the dots may be as high as letters: of 9 dots 3 may be, 4 are too many.
    return separator.Dots->Size() >= 3 * std::ranges::count_if(*separator.Dots, isHigh);
}

// Pieces of a rule may have been taken for letters.
void CVertTableSplitPointsExtractor::addDashes(CSplitPoint& splitPoint) const
{
    const CSRect& table = search.TableRect;
    // Taken once before the loop, so the pieces added there do not widen the strip that is
    // searched. The strip runs over the whole table height, also beyond the ends of the split
    // point.
    const CSInterval columns = GetColumns(splitPoint.GetRect());
    for (const CWordFragment* word :
        CollectObjectsInRect(*search.Content.WordFragments, MakeRect(GetRows(table), columns, true))) {
        // Narrow and at least four times as high as wide: 5 by 20 pixels passes, 6 by 20 does not.
        // Touching the strip by a single pixel is not enough.
        const CSRect& rect = word->GetRect();
        if (rect.Width() <= search.LineHeight / 2 && 4 * rect.Width() <= rect.Height() && rect.left + 1 < columns.end &&
            columns.start < rect.right - 1)
            splitPoint.AddPiece({rect & table, SPT_Dash});
    }
}

// Narrow gaps lose quality: those that are much narrower than both neighbours, or than most gaps.
void CVertTableSplitPointsExtractor::rateWidths(const CSplitPoints& splitPoints) const
{
    const int lineHeight = search.LineHeight, narrowWidth = search.IsSourceText ? lineHeight : 3 * lineHeight / 2;
    const auto getWidth = [&](int i) { return splitPoints[i]->GetRect().Width(); };
    Vtl::CArray<int> widths;
    for (int i = 0; i < splitPoints.Size(); ++i) {
        if (splitPoints[i]->IsExplicit())
            continue;
        const int width = getWidth(i);
        // Added before the checks below, so the outermost and the wide gaps also count for the
        // usual width.
        widths.Add(width);
        if (i == 0 || i == splitPoints.Size() - 1 || width > narrowWidth)
            continue;
        const int neighbour = std::min(getWidth(i - 1), getWidth(i + 1));
        const int low = std::min(neighbour / 4, narrowWidth / 2) - 1, high = std::min(neighbour / 2, narrowWidth) + 1;
        splitPoints[i]->SetQuality(
            splitPoints[i]->GetQuality() * (CalculateAscendingQuality(width, low, high) | CQuality(682)));
    }
    if (widths.empty())
        return;
    // A quarter of the lower quartile: if that is 40 pixels, gaps narrower than 11 lose quality.
    // The extra pixel keeps the range above zero when all gaps are tiny.
    const int usualWidth = GetQuantile(widths, {1, 4}) / 4 + 1;
    for (const auto& splitPoint : splitPoints) {
        const int width = splitPoint->GetRect().Width();
        if (!splitPoint->IsExplicit() && width <= lineHeight)
            splitPoint->SetQuality(splitPoint->GetQuality() * CalculateAscendingQuality(width, 0, usualWidth));
    }
}

}

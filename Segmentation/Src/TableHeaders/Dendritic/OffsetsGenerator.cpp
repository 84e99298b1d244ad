#include "TableHeaders/Dendritic/OffsetsGenerator.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// Compares offsets of one split point. Two of them differ in some rows, where the smaller one divides cells and the
// larger one doesn't; what is seen there along the split point decides.
class COffsetsGenerator::CComparator {
public:
    CComparator(const CTableHeaderAnalysisCommonParams& params, const CTableWordsGrid& words,
        const CWhiteRects& whiteRects, int splitPoint);

    // Above 0: a is better. Not equal.
    int Compare(int a, int b, int levelsCount) const;

private:
    // The line above a row; the last one is the lower side of the table.
    struct CRowLine {
        int Position = 0;
        int ExplicitLength = 0;    // how much of the split point is drawn from the table's top to here
        int RuledLengthInside = 0; // of the line itself, near the split point
        int RuledGap = 0;          // the widest one in it within the thickness of the split point
    };
    // A word that reaches over the split point.
    struct CObstacle {
        CSInterval Rows;
        int Depth = 0;         // in its surroundings
        int DepthAtCenter = 0; // at the very place
    };
    struct CWhiteGap {
        CSInterval Rows;
        CQuality Quality;
    };

    void addRowLine(const CTableHeaderAnalysisCommonParams& params, const CSplitPoint* horzSplitPoint, int position);
    CQuality getTextFreeQuality(CSInterval rows, int CObstacle::*depth) const;

    const CSplitPoint& splitPoint;
    const int unit;             // the height of the text
    const CSInterval thickness; // of the split point
    const CSInterval surroundings;
    Vtl::CArray<CRowLine> rowLines;
    Vtl::CArray<CObstacle> obstacles;
    Vtl::CArray<CWhiteGap> whiteGaps;
};

COffsetsGenerator::CComparator::CComparator(const CTableHeaderAnalysisCommonParams& params,
    const CTableWordsGrid& words, const CWhiteRects& whiteRects, int index)
    : splitPoint(*params.VertSplitPoints[index]),
      unit(params.Table.AverageLineHeight),
      thickness(splitPoint.GetExtentAcross()),
      surroundings(
          GetIntersection(thickness, CSInterval(splitPoint.GetPosition() - unit, splitPoint.GetPosition() + unit)))
{
    addRowLine(params, nullptr, params.Table.TableRect.top);
    for (const auto& horzSplitPoint : params.HorzSplitPoints)
        addRowLine(params, horzSplitPoint, horzSplitPoint->GetPosition());
    addRowLine(params, nullptr, params.Table.TableRect.bottom);

    const CCellRange bothColumns = {0, params.HorzSplitPoints.Size(), index, index + 1};
    const auto getDepth = [](const CSRect& rect, CSInterval window) {
        return Intersects(GetColumns(rect), window) ? std::min(rect.right - window.start, window.end - rect.left) : 0;
    };
    const CSInterval center(splitPoint.GetPosition(), splitPoint.GetPosition() + 1);
    for (const CSeparatedObject* word : words.GetObjects(bothColumns)) {
        const CSRect& rect = word->GetRect();
        const CObstacle obstacle{GetRows(rect), getDepth(rect, surroundings), getDepth(rect, center)};
        if (obstacle.Depth > 0 || obstacle.DepthAtCenter > 0)
            obstacles.Add(obstacle);
    }
    const CSInterval columns = GetColumns(words.GetRangeRect(bothColumns));
    for (const auto& white : whiteRects) {
        if (!Contains(columns, GetColumns(white.Rect)))
            continue;
        const CQuality quality = CalculateWhiteGapQuality(splitPoint, GetColumns(white.Rect), unit) *
                                 CalculateAscendingQuality(white.Rect.Height(), 0, unit / 2) *
                                 CalculateAscendingQuality(white.Rect.Width(), unit, 3 * unit);
        if (quality > CQuality::WorstQuality)
            whiteGaps.Add({GetRows(white.Rect), quality});
    }
}

void COffsetsGenerator::CComparator::addRowLine(
    const CTableHeaderAnalysisCommonParams& params, const CSplitPoint* horzSplitPoint, int position)
{
    CRowLine line{.Position = position};
    if (!rowLines.empty()) {
        const CRowLine& previous = rowLines.back();
        line.ExplicitLength = previous.ExplicitLength +
                              CalculateExplicitLength(params, splitPoint, CSInterval(previous.Position, position));
    }
    if (horzSplitPoint != nullptr && horzSplitPoint->IsExplicit() && !thickness.IsEmpty()) {
        line.RuledLengthInside = CalculateSplitPointLengthInRange(*horzSplitPoint, SPT_Explicit, surroundings);
        CIntervals ruled = horzSplitPoint->GetPiecesIntervals(SPT_Explicit);
        ClipIntervals(thickness, ruled);
        if (!ruled.empty()) {
            line.RuledGap = std::max(ruled[0].start - thickness.start, thickness.end - ruled.back().end);
            for (const CSInterval gap : GetIntervalsGaps(ruled))
                line.RuledGap = std::max(line.RuledGap, gap.Length());
        }
    }
    rowLines.Add(line);
}

int COffsetsGenerator::CComparator::Compare(int a, int b, int levelsCount) const
{
    if (a > b)
        return -Compare(b, a, levelsCount);
    Vtl::CheckInternal(a < b);
    const CRowLine &above = rowLines[a], &below = rowLines[b];
    const CSInterval rows(above.Position, below.Position);

    // It is drawn in these rows.
    int vote = static_cast<int>(
        Vtl::RoundDiv(1LL * MaxHeaderVote * (below.ExplicitLength - above.ExplicitLength), std::max(rows.Length(), 1)));

    // The line above the rows is drawn across the split point, unlike that below.
    const int width = std::max(thickness.Length(), 1);
    const int excess = above.RuledLengthInside - below.RuledLengthInside;
    if (a > 0 && b < levelsCount && excess != 0) {
        const CQuality quality = getTextFreeQuality(rows, &CObstacle::Depth);
        const long long trusted = Vtl::RoundDiv(1LL * excess * quality.Value(), CQuality::BestQuality.Value());
        vote += static_cast<int>(Vtl::RoundDiv(trusted * MaxHeaderVote, width));
    }

    // Lines are interrupted there.
    int ruledGap = 0;
    for (int row = a + 1; row <= b; ++row)
        ruledGap = std::max(ruledGap, rowLines[row].RuledGap);
    vote += static_cast<int>(Vtl::RoundDiv(1LL * ruledGap * MaxHeaderVote, width));

    // No text runs across, and there is a white gap.
    vote -= ToVote(!getTextFreeQuality(rows, &CObstacle::DepthAtCenter));
    CQuality whiteQuality = CQuality::WorstQuality;
    for (const CWhiteGap& gap : whiteGaps) {
        if (Contains(rows, gap.Rows))
            whiteQuality = std::max(whiteQuality, gap.Quality);
    }
    return vote + ToVote(whiteQuality);
}

CQuality COffsetsGenerator::CComparator::getTextFreeQuality(CSInterval rows, int CObstacle::*depth) const
{
    int greatest = 0;
    for (const CObstacle& obstacle : obstacles) {
        if (3 * GetOverlap(obstacle.Rows, rows) >= obstacle.Rows.Length())
            greatest = std::max(greatest, obstacle.*depth);
    }
    return CalculateDescendingQuality(greatest, 0, unit);
}

COffsetsGenerator::COffsetsGenerator(
    const CTableHeaderAnalysisCommonParams& params, const CTableWordsGrid& words, const CWhiteRects& whiteRects)
    : params(params),
      words(words),
      whiteRects(whiteRects),
      comparators(params.VertSplitPoints.size()),
      answers(params.VertSplitPoints.size(), Vtl::CArray<CRankedChoices>(params.HorzSplitPoints.size() + 1))
{
}

COffsetsGenerator::~COffsetsGenerator() = default;

const CRankedChoices& COffsetsGenerator::Generate(int levelsCount, int splitPoint) const
{
    CRankedChoices& answer = answers[splitPoint][levelsCount];
    if (answer.empty()) {
        if (comparators[splitPoint] == nullptr)
            comparators[splitPoint].reset(new CComparator(params, words, whiteRects, splitPoint));
        const CComparator& comparator = *comparators[splitPoint];
        // Of equal ones the first wins: rather a boundary in the whole head, or in none of it.
        Vtl::CArray<int> candidates = {0, levelsCount};
        for (int offset = 1; offset < levelsCount; ++offset)
            candidates.Add(offset);
        answer = RankChoices(candidates, params.Table.IsSingleTableMode,
            [&](int a, int b) { return comparator.Compare(a, b, levelsCount); });
    }
    return answer;
}

}

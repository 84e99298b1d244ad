// Pieces of a drawing stand in rows, too. A line is text if its words are good enough, keep to its height, and no large
// piece of the drawing reaches into it. The text blocks that the lines make end at rules and edges. Edges are also
// found along the text itself: those that run through lines don't count, and if most do, none does.

#include "Pictures/PictureTextFetcher.h"

#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Up to this value a separator is weak. Weak gaps and weak horizontal edges are dropped, while
// weak vertical edges come along if the strong ones prove good.
constexpr CQuality maxWeakSeparatorQuality(409);

// Collects the large drawn pieces of all lines first and then judges each line against them, since
// a piece that was put into one line may reach into another. It keeps pointers to the words, so
// the lines must outlive it.
class CLineTest {
public:
    CLineTest(const CLines& lines, int resolution)
    {
        constexpr int minDrawingSizeInPoints = 12;
        constexpr CQuality maxDrawingQuality(519);
        const int minSize = PointsToPixels(minDrawingSizeInPoints, resolution);
        for (const CLineFragment* line : lines) {
            for (const CWordFragment* word : line->GetWordFragments()) {
                // A piece counts as drawn only if it is poor as text, cannot be a punctuation mark
                // at all, and measures at least 12 points both ways, 50 pixels at 300 dpi. Long
                // dashes and thin strokes therefore cut no line.
                if (word->TextQuality <= maxDrawingQuality && word->PunctuationQuality <= CQuality::WorstQuality &&
                    std::min(word->GetRect().Width(), word->GetRect().Height()) >= minSize)
                    drawings.AddObject(word);
            }
        }
    }

    bool IsText(const CLineFragment& line) const
    {
        constexpr CQuality minTextQuality(317), minPositionQuality(64);
        // One word with information from the source document is enough to accept the line,
        // whatever the qualities and drawings say.
        if (std::ranges::any_of(line.GetWordFragments(), [](const auto& word) { return word->XInfo != nullptr; }))
            return true;
        return line.GetTextQuality() >= minTextQuality &&
               line.GetWordFragmentsPositionQuality() >= minPositionQuality && hasGoodWords(line) &&
               !isCutByDrawing(line.GetRect());
    }

private:
    // Marks don't count, and drawings only with their ink.
    static bool hasGoodWords(const CLineFragment& line)
    {
        using Vtl::rational;
        // The pairs are fractions: {-1, 3} is -1/3. They say where a word may start and end in
        // relation to its line.
        static const CFuzzyIntervalBase<rational> start({-1, 3}, 0, {1, 2}, {2, 3}), end({-2, 3}, {-1, 2}, 0, {1, 3});
        constexpr CQuality maxLetterMarkQuality(512), minWordsQuality(454), minPlacesQuality(842);
        Vtl::CArray<CQualityPerPiece> words, places;
        for (const auto& word : line.GetWordFragments()) {
            if (word->PunctuationQuality > maxLetterMarkQuality)
                continue;
            // Words weigh by their ink, so a few specks do little harm to a line, and a heavy
            // piece of a drawing does much.
            const int ink = static_cast<int>(GetAreaInRect(*word, word->GetRect()));
            words.Add({word->TextQuality, ink});
            places.Add({line.CalculateWordFragmentCorrelationQuality(*word, start, end), ink});
        }
        return CQuality::CombineQualities(words) >= minWordsQuality &&
               CQuality::CombineQualities(places) >= minPlacesQuality;
    }
    // Text may lie wholly on a drawing.
    bool isCutByDrawing(const CSRect& line) const
    {
        // The search goes by rectangles; a piece with a shape of its own is then tested by that
        // shape. A large piece also meets the line it belongs to, and so rules that line out
        // unless it covers it entirely.
        return std::ranges::any_of(drawings.FindOverlapping(line), [&](int index) {
            const auto& drawing = static_cast<const CWordFragment&>(*drawings.GetObjects()[index]);
            if (!drawing.HasShape())
                return !Contains(drawing.GetRect(), line);
            return drawing.OwnRegion->IntersectsRect(line) && !drawing.OwnRegion->ContainsRect(line);
        });
    }

    CRectangularAreasMapBody drawings;
};

// Whether it parts the left of a line from the right.
bool cutsLine(const CSeparator& separator, const CLines& lines)
{
    // The separator must lie within the line's columns and span its full height. For a line at x
    // 100 to 500 and y 40 to 60, an edge at x 300 cuts if it runs from y 0 to 200, but not if it
    // begins at y 50.
    const CSRect& rect = separator.GetRect();
    return std::ranges::any_of(lines, [&](const CLineFragment* line) {
        return Contains(GetColumns(line->GetRect()), GetColumns(rect)) &&
               Contains(GetRows(rect), GetRows(line->GetRect()));
    });
}

void addVerticalEdges(const CPageContent& content, const CSRect& rect, const CLines& lines, CObstacles& obstacles)
{
    auto edges = CollectObjectsInRect(*content.GradientSeparators[true], rect);
    const auto isStrong = [](const CGradientSeparator* edge) { return edge->Quality > maxWeakSeparatorQuality; };
    const auto strongCount = std::ranges::count_if(edges, isStrong);
    std::erase_if(edges, [&](const CGradientSeparator* edge) { return isStrong(edge) && cutsLine(*edge, lines); });
    const auto besideText = std::ranges::count_if(edges, isStrong);
    // Of 5 strong edges 3 must remain after those through lines are gone: 2 * 3 >= 5 holds, 2 * 2
    // >= 5 does not. If it holds, the weak edges are added, too, even those that run through a
    // line, because only strong ones were erased above.
    if (besideText > 0 && 2 * besideText >= strongCount)
        obstacles.insert(obstacles.end(), edges.begin(), edges.end());
}

// Black rules are taken whatever their quality and even if they cross a line. Gaps must be strong
// and must not part a line, or wide spaces between words would split the text.
CObstacles collectObstacles(const CPageContent& content, const CSRect& rect, const CLines& lines)
{
    CObstacles obstacles;
    for (const bool isVertical : {true, false}) {
        for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[isVertical], rect))
            obstacles.Add(rule);
    }
    addVerticalEdges(content, rect, lines, obstacles);
    for (const CGradientSeparator* edge : CollectObjectsInRect(*content.GradientSeparators[false], rect)) {
        if (edge->Quality > maxWeakSeparatorQuality)
            obstacles.Add(edge);
    }
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*content.WhiteSeparators[true], rect)) {
        if (gap->Quality > maxWeakSeparatorQuality && !cutsLine(*gap, lines))
            obstacles.Add(gap);
    }
    return obstacles;
}

}

CUnconstrainedTexts CPictureTextFetcher::Fetch(const CLines& lines, bool isAdditional) const
{
    const CPageContent& content = *page->GetContent();
    CLines horizontal, vertical;
    for (const CLineFragment* line : lines) {
        // A vertical line needs only to touch the region, a horizontal one must lie wholly inside.
        // What fits neither is left out of the result.
        if (line->IsVertical && region.IntersectsRect(line->GetRect()))
            vertical.Add(line);
        else if (!line->IsVertical && region.ContainsRect(line->GetRect()))
            horizontal.Add(line);
    }
    // The test has to see all horizontal lines before any is erased: the rejected ones are those
    // likely to hold the drawn pieces that cut others.
    const CLineTest test(horizontal, content.GetResolution());
    std::erase_if(horizontal, [&](const CLineFragment* line) { return !test.IsText(*line); });

    CUnconstrainedTexts texts;
    // Only accepted lines are passed on here. Rows of drawn pieces would otherwise seem to be cut
    // by edges and discredit them.
    const CObstacles obstacles = collectObstacles(content, GetRegionRect(region), horizontal);
    for (const auto& block : CTextBlockBuilder(*page, {.IsPictureText = true}).BuildTextBlocks(horizontal, obstacles))
        texts.Add(CUnconstrainedText::BuildFromRegion(*block, isAdditional, page));
    // Vertical lines skip the line test and the block builder. Each becomes a text of its own, and
    // neighbours are not joined.
    for (const CLineFragment* line : vertical) {
        CAdditionalTextBlock block(line->GetRect(), line->IsInverted, line->IsVertical);
        block.AddLine(line);
        texts.Add(CUnconstrainedText::BuildFromRegion(block, isAdditional, page));
    }
    return texts;
}

CUnconstrainedTexts CPictureTextFetcher::Fetch(const CLineFragments& lines, bool isAdditional) const
{
    // This only narrows the choice to the rectangle around the region; the other Fetch then tests
    // each line against the region itself.
    return Fetch(CollectObjectsInRect(lines, GetRegionRect(region)), isAdditional);
}

}

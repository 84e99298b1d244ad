/*
 * Rates how much lines and paragraphs look like text rather than pieces of a drawing, and
 * estimates the height of text. A rating weighs words by area and joins their quality with their
 * place in the line and how clear they are of their neighbours; the shape of a line and its wide
 * gaps may lower it further. The height estimates share the test for reliable words with the
 * neighbours.
 */
#include "Pictures/Quality/TextLikeness.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr CQuality minMarkQuality(512);

bool isMark(const CWordFragment& word)
{
    return word.PunctuationQuality >= minMarkQuality;
}

// Weighing by area keeps specks from deciding: a word of 100 by 20 pixels weighs 2000, a dot of 4
// by 4 only 16.
int getWeight(const CSRect& rect)
{
    return static_cast<int>(GetArea(rect));
}

// The worst if there is nothing to combine.
CQuality combine(const Vtl::CArray<CQualityPerPiece>& pieces)
{
    return pieces.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(pieces);
}

// Words of text stand beside each other, pieces of a drawing lie in each other.
class CNeighbours {
public:
    template<class TWords>
    CNeighbours(const TWords& words, bool withMarks, const CTextLikeness& likeness) : likeness(likeness)
    {
        for (const CWordFragment* word : words) {
            if (withMarks || !isMark(*word))
                map.AddObject(word);
        }
    }

    // How clear of the others a word is. Letters of neighbours may reach over each other by the margin.
    CQuality Rate(const CWordFragment& word, int margin) const
    {
        const CSRect& rect = word.GetRect();
        CQuality quality = CQuality::BestQuality;
        int overlappingWords = 0;
        // The narrowed rectangle only decides who is found. With a margin of 4, a word from 100 to
        // 160 looks from 104 to 156: a neighbour ending at 103 costs nothing, one ending at 110 is
        // charged for its full overlap.
        for (const int index : map.FindOverlapping(Inflated(rect, -margin, 0))) {
            const auto& other = static_cast<const CWordFragment&>(*map.GetObjects()[index]);
            if (&other == &word)
                continue;
            // The ramp ends at a quarter of the word's own area: 300 pixels for one of 60 by 20.
            quality = quality * CalculateDescendingQuality(GetArea(other.GetRect() & rect), 0, GetArea(rect) / 4);
            // Reliable words are also counted, so two of them reach the end of the ramp below
            // however little they overlap.
            overlappingWords += likeness.IsReliableWord(other);
        }
        return quality * CalculateDescendingQuality(overlappingWords, 0, 2);
    }

private:
    const CTextLikeness& likeness;
    CRectangularAreasMapBody map;
};

// What remains of the line's length without the gaps that are too wide for a word space. Those that are wider still
// part columns, which says nothing about the line.
CQuality rateGaps(const CLineFragment& line, int textHeight)
{
    if (line.IsVertical)
        return CQuality::BestQuality;
    // At a text height of 20, gaps from 260 to 399 pixels count against the line; from 400 on they
    // are taken for the space between columns.
    const int minGap = 13 * textHeight, maxGap = 20 * textHeight;

    Vtl::CArray<CSInterval> words;
    for (const auto& word : line.GetWordFragments()) {
        const CSRect& rect = word->GetRect();
        // Specks and low marks are left out, as they would split a wide gap into harmless ones.
        if (std::max(rect.Width(), rect.Height()) >= textHeight / 5 && 3 * rect.Height() >= line.GetRect().Height())
            words.Add(GetColumns(rect));
    }
    Vtl::QuickSort(words, [](CSInterval a, CSInterval b) { return a.start < b.start; });

    int wideGaps = 0, end = words.empty() ? 0 : words[0].end;
    for (const CSInterval word : words) {
        const int gap = word.start - end;
        if (minGap <= gap && gap < maxGap)
            wideGaps += gap;
        // A word may lie within a longer one: after words from 0 to 300 and from 50 to 100, one at
        // 600 leaves a gap of 300, not 500.
        end = std::max<int>(end, word.end);
    }
    const int width = line.GetRect().Width();
    return QualityOfRatio(width - wideGaps, width);
}

// The mean is weighted by area: objects of 100 by 20 and 10 by 10 give 20, where a plain mean
// gives 15. If there is no area at all, the result is -1.
template<class TObjects>
int calculateMeanHeight(const TObjects& objects, int resolution)
{
    constexpr int maxHeightInPoints = 32;
    long long sum = 0, areas = 0;
    for (const auto* object : objects) {
        const long long area = GetArea(object->GetRect());
        sum += area * object->GetRect().Height();
        areas += area;
    }
    return areas == 0
               ? -1
               : std::min(static_cast<int>(Vtl::RoundDiv(sum, areas)), PointsToPixels(maxHeightInPoints, resolution));
}

}

CTextLikeness::CTextLikeness(int languageGroup)
    : minTextQuality(Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 770)
{
}

bool CTextLikeness::IsReliableWord(const CWordFragment& word) const
{
    return IsTextWord(word) && !isMark(word);
}

CQuality CTextLikeness::RateLine(const CLineFragment& line, int textHeight) const
{
    using Vtl::rational;
    // Tall letters reach to the top of the line and tails to its bottom; words without them may end a third before it.
    static const CFuzzyIntervalBase<rational> top({-1, 6}, 0, {1, 3}, {1, 2});
    static const CFuzzyIntervalBase<rational> bottom({-1, 2}, {-1, 3}, 0, {1, 6});

    Vtl::CArray<CQualityPerPiece> words, placedWords;
    // Marks stay out of the map, so a comma that reaches into a word costs the word nothing.
    const CNeighbours neighbours(line.GetWordFragments(), /*withMarks*/ false, *this);
    for (const auto& word : line.GetWordFragments()) {
        const int weight = getWeight(word->GetRect());
        words.Add({word->TextQuality, weight});
        // Other words lower only the first mean. Without any text word, the second is the worst
        // quality.
        if (IsTextWord(*word))
            placedWords.Add({line.CalculateWordFragmentCorrelationQuality(*word, top, bottom) *
                                 neighbours.Rate(*word, textHeight / 6),
                weight});
    }
    const int width = line.GetRect().Width(), height = line.GetRect().Height();
    // The rising ramps start below zero, so small values keep some quality: a line as wide as it
    // is high is halfway up the first, one four times as wide at its top.
    const CQuality shape = CalculateAscendingQuality(width, -2 * height, 4 * height) *
                           (CalculateAscendingQuality(height, -3 * textHeight / 4, 3 * textHeight / 4) *
                               CalculateDescendingQuality(height, 2 * textHeight, 32 * textHeight));
    return CQuality::CombineQualities(combine(words), 1, combine(placedWords), 1) * shape * rateGaps(line, textHeight);
}

CQuality CTextLikeness::RateParagraph(const CParagraphDocumentModelObject& paragraph) const
{
    Vtl::CArray<CQualityPerPiece> lines;
    for (const auto& line : paragraph.GetLines())
        lines.Add({rateLineOfParagraph(*line), getWeight(line->GetRect())});
    return combine(lines);
}

// Its range is that of the small letters, so words reach out of it.
CQuality CTextLikeness::rateLineOfParagraph(const CLineDocumentModelObject& line) const
{
    using Vtl::rational;
    // For small letters 12 pixels high, tops from 6 above to 2 below the line's top fit fully.
    static const CLineDocumentModelObject::CBand top({-3, 2}, {-1, 2}, {1, 6}, {1, 3});
    static const CLineDocumentModelObject::CBand bottom({-1, 3}, {-1, 6}, {1, 2}, {3, 2});

    const int height = line.GetHeight();
    Vtl::CArray<CQualityPerPiece> words;
    // Unlike in RateLine, marks count as neighbours here.
    const CNeighbours neighbours(line.GetFragments(), /*withMarks*/ true, *this);
    for (const auto& word : line.GetFragments()) {
        if (IsTextWord(*word))
            words.Add({line.CalculateFitQuality(*word, top, bottom) * neighbours.Rate(*word, height / 6),
                getWeight(word->GetRect())});
    }
    return CQuality::CombineQualities(line.GetQuality(), 1, combine(words), 1) *
           CalculateDescendingQuality(line.GetMedianSpace(), 16 * height, 64 * height);
}

int EstimateTextHeight(const CWords& words, const CTextLikeness& likeness, int resolution)
{
    CWords reliable = words;
    std::erase_if(reliable, [&](const CWordFragment* word) { return !likeness.IsReliableWord(*word); });
    return calculateMeanHeight(reliable, resolution);
}

int EstimateTextHeight(const CLines& lines, const CTextLikeness& likeness, int resolution)
{
    CLines reliable = lines;
    std::erase_if(reliable, [&](const CLineFragment* line) {
        // Only lines of a single unreliable word are dropped. Longer ones stay whatever their
        // words are, and the height of the whole line enters the mean.
        const auto& words = line->GetWordFragments();
        return words.Size() == 1 && !likeness.IsReliableWord(*words[0]);
    });
    return calculateMeanHeight(reliable, resolution);
}

}

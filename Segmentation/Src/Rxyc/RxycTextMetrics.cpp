#include "Rxyc/RxycTextMetrics.h"

#include "Platform/Vantle/Registry.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static int getMeanOfKnown(int a, int b)
{
    return a == -1 ? b : b == -1 ? a : (a + b) / 2;
}

// The step from base line to base line is a word and the white below it. The text height would leave too little white:
// it is that of the highest words, and a paragraph would be cut below each line without tails.
static int getMeanWordHeight(const CLineFragments& lines)
{
    long long area = 0, length = 0;
    for (const auto& line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            area += GetArea(word->GetRect());
            length += GetExtentAlong(word->GetRect(), word->IsVertical).Length();
        }
    }
    return static_cast<int>(area / length);
}

CRxycTextMetrics::CRxycTextMetrics(const CRxycBlock& block)
    : block(block), extraction(Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction"))
{
    const int languageGroup = block.GetLanguageGroup();
    for (const auto& word : block.GetWordFragments())
        if (IsReliableWordFragment(languageGroup, *word))
            texts[word->IsVertical].Words.Add(word);

    Vtl::CArray<Vtl::CPtr<CLineFragments>> measuredLines;
    for (CText& text : texts) {
        if (text.Words.empty())
            continue;
        const Vtl::CPtr<CLineFragments> lines = extraction->BuildLines(text.Words, {});
        text.Height = extraction->EstimateTextHeight(CLines(lines->begin(), lines->end()));
        if (text.Height != -1)
            measuredLines.Add(lines);
    }
    textHeight = getMeanOfKnown(texts[0].Height, texts[1].Height);
    for (const auto& lines : measuredLines) {
        const int step = extraction->EstimateLineSpacing(CLines(lines->begin(), lines->end()), textHeight);
        if (step != -1)
            lineSpacing = getMeanOfKnown(lineSpacing, std::max(step - getMeanWordHeight(*lines), 1));
    }
    contentRect = calculateContentRect();
}

int CRxycTextMetrics::GetWordSpacing() const
{
    if (!wordSpacing)
        wordSpacing = getMeanOfKnown(calculateWordSpacing(false), calculateWordSpacing(true));
    return *wordSpacing;
}

// Words that give no height count only if no others do.
CSRect CRxycTextMetrics::calculateContentRect() const
{
    CSRect rect;
    for (const CText& text : texts) {
        if (text.Height == -1 && textHeight != -1)
            continue;
        for (const CWordFragment* const word : text.Words)
            if (!SticksOut(word->GetRect(), block.GetRect()))
                rect |= word->GetRect();
    }
    return rect & block.GetRect();
}

// A gap with a separator in it is none between words.
int CRxycTextMetrics::calculateWordSpacing(bool isVertical) const
{
    const CText& text = texts[isVertical];
    if (text.Height == -1)
        return -1;
    const CSRect rect = GetBoundingRect(text.Words);
    CObstacles separators;
    const auto collect = [&](const auto& ofOneKind) {
        for (const CSeparator* const separator : CollectObjectsInRect(*ofOneKind[!isVertical], rect))
            separators.Add(separator);
    };
    collect(block.GetContent().BlackSeparators);
    collect(block.GetContent().DottedSeparators);
    collect(block.GetContent().WhiteSeparators);
    return extraction->EstimateWordSpacing(text.Words, separators, textHeight);
}

}

/*
 * Builds a text line out of word fragments and derives its qualities, height and kernel from them.
 * Each added word widens the rectangle, drops the cached results and computes the kernel again;
 * the getters then fill the caches on demand. Kernel bands come from a vote weighted by length, in
 * which long words count for more than short ones. Text extraction and orientation go through the
 * text runs attached to the words instead of the raster data.
 */
#include "Platform/Objects/LineFragment.h"

#include "Platform/Objects/Src/Kernel.h"
#include "Toolset/Inc/Axes.h"

#include <algorithm>

namespace Velmora {

namespace {

struct CWeighted {
    int Value, Weight;
};

// The smallest value for which the weights up to it make more than half of the total.
int findWeightedMedian(Vtl::CArray<CWeighted>& values, long long total)
{
    // Sorting changes the caller's array, which must hold at least one value because of the
    // fallback at the end.
    std::ranges::sort(values, {}, &CWeighted::Value);
    long long sum = 0;
    for (const CWeighted& value : values) {
        sum += value.Weight;
        // For values 5 and 9 of weight 10 each, a total of 20 gives 9, as 2 * 10 is not above 20;
        // a total of 19 gives 5.
        if (2 * sum > total)
            return value.Value;
    }
    // Reached when all weights are zero and so is the total.
    return values.back().Value;
}

// The band on which most of the rectangles agree, weighted by their lengths along the line. In a tie it is the narrower
// one. Empty without rectangles.
CSInterval findCommonBand(const Vtl::CArray<CSRect>& rects, bool isVertical)
{
    if (rects.empty())
        return {};
    Vtl::CArray<CWeighted> starts, ends;
    starts.Reserve(rects.Size());
    ends.Reserve(rects.Size());
    long long weights = 0;
    for (const CSRect& rect : rects) {
        const int weight = GetExtentAlong(rect, isVertical).Length();
        const CSInterval across = GetExtentAcross(rect, isVertical);
        starts.push_back({across.start, weight});
        ends.push_back({across.end, weight});
        weights += weight;
    }
    // For the ends exactly half is enough.
    return {findWeightedMedian(starts, weights), findWeightedMedian(ends, weights - 1)};
}

bool isMark(const CWordFragment& word)
{
    return word.PunctuationQuality >= 513;
}

int getArea(const CSRect& rect)
{
    return rect.Width() * rect.Height();
}

}

CLineFragment::CLineFragment(bool isInverted, bool isVertical) : IsInverted(isInverted), IsVertical(isVertical) {}

CLineFragment::CLineFragment(const Vtl::CPtr<const CWordFragment>& word)
    : CLineFragment(word->IsInverted, word->IsVertical)
{
    AddWordFragment(word);
}

void CLineFragment::AddWordFragment(const Vtl::CPtr<const CWordFragment>& word)
{
    // The rectangle must grow first, since position quality and height fallbacks are measured
    // against the whole line.
    SetRect(GetRect() | word->GetRect());
    words.Add(word);
    // A new word can change the result for the earlier ones too, so no cached value survives.
    textQuality.reset();
    positionQuality.reset();
    height.reset();
    setBaseLinesByWordFragments();
}

CQuality CLineFragment::GetTextQuality() const
{
    if (!textQuality)
        textQuality = calculateTextQuality();
    return *textQuality;
}

CQuality CLineFragment::calculateTextQuality() const
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& word : words)
        pieces.Add({word->TextQuality, getArea(word->GetRect())});
    const CQuality quality = CQuality::CombineQualities(pieces);
    // The combination is undefined when no word has a defined quality, which includes a line
    // without words.
    return quality.IsUndefined() ? CQuality::WorstQuality : quality;
}

CQuality CLineFragment::GetWordFragmentsPositionQuality() const
{
    if (!positionQuality)
        positionQuality = calculateWordFragmentsPositionQuality();
    return *positionQuality;
}

CQuality CLineFragment::calculateWordFragmentsPositionQuality() const
{
    using Vtl::rational;
    // Small letters begin up to half a line below its top, tails are missing up to half a line above its bottom.
    static const CFuzzyIntervalBase<rational> start({-1, 3}, 0, {1, 2}, {2, 3});
    static const CFuzzyIntervalBase<rational> end({-2, 3}, {-1, 2}, 0, {1, 3});
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& word : words)
        if (!isMark(*word))
            pieces.Add({CalculateWordFragmentCorrelationQuality(*word, start, end), getArea(word->GetRect())});
    // Marks may sit anywhere in the line's height and would distort the result. A line of marks
    // only has nothing that speaks against it, hence the best quality.
    return pieces.empty() ? CQuality::BestQuality : CQuality::CombineQualities(pieces);
}

CQuality CLineFragment::CalculateWordFragmentCorrelationQuality(const CWordFragment& word,
    const CFuzzyIntervalBase<Vtl::rational>& start, const CFuzzyIntervalBase<Vtl::rational>& end) const
{
    const CSInterval own = GetExtentAcross(GetRect(), IsVertical);
    const CSInterval other = GetExtentAcross(word.GetRect(), IsVertical);
    // The length becomes a denominator below, so it must not be zero.
    if (own.Length() < 1)
        return CQuality::WorstQuality;
    return start.GetMembership({other.start - own.start, own.Length()}) *
           end.GetMembership({other.end - own.end, own.Length()});
}

int CLineFragment::calculateHeightByWordFragments() const
{
    if (!height) {
        // Mean height weighted by length: words 100 long and 20 high, and 50 long and 26 high,
        // give (2000 + 1300) / 150 = 22. The result -1 is cached as well and means that there is
        // no length to weigh by.
        long long sum = 0, lengths = 0;
        for (const CWordFragment* word : getWordsOfLetters()) {
            const int length = GetExtentAlong(word->GetRect(), IsVertical).Length();
            sum += static_cast<long long>(length) * GetExtentAcross(word->GetRect(), IsVertical).Length();
            lengths += length;
        }
        height = lengths > 0 ? static_cast<int>(Vtl::RoundDiv(sum, lengths)) : -1;
    }
    return *height;
}

int CLineFragment::GetKernelHeight() const
{
    return HasKernel() ? KernelEnd - KernelStart : -1;
}

CSRect CLineFragment::GetKernelRect() const
{
    Vtl::CheckInternal(HasKernel());
    return ReplaceAcross(GetRect(), IsVertical, KernelStart, KernelEnd);
}

CSRect CLineFragment::CalculateRoughKernelRect() const
{
    int start = KernelStart, end = KernelEnd;
    // This covers both a missing kernel, reported as -1, and a stored band that came out empty
    // because the words disagree.
    if (GetKernelHeight() <= 0)
        CalculateKernelByLetters(false, false, start, end);
    return CutToKernel(GetRect(), IsVertical, start, end);
}

void CLineFragment::CalculateKernelByLetters(bool isHieroglyphic, bool, int& start, int& end) const
{
    Vtl::CArray<CSRect> rects;
    for (const CWordFragment* word : getWordsOfLetters()) {
        // The best source available is used for each word: its own kernel, else its letter-sized
        // components, else its whole rectangle. Hieroglyphic text goes straight to the whole
        // rectangle.
        if (!isHieroglyphic && word->HasKernel()) {
            rects.Add(word->GetKernelRect());
            continue;
        }
        // An unchanged size shows that the raster data gave no letters, so that the word still
        // gets its vote.
        const int before = rects.Size();
        if (!isHieroglyphic && word->RasterInfo)
            rects.AppendArray(GetLetterRects(word->RasterInfo->Components, IsVertical));
        if (rects.Size() == before)
            rects.Add(word->GetRect());
    }
    CSInterval kernel = findCommonBand(rects, IsVertical);
    // Starts and ends are voted on separately and can cross: equally long rectangles at 0 to 10
    // and 20 to 30 give start 20 and end 10. The full extent of the line then takes over.
    if (kernel.IsEmpty())
        kernel = GetExtentAcross(GetRect(), IsVertical);
    start = kernel.start;
    end = kernel.end;
}

void CLineFragment::setBaseLinesByWordFragments() const
{
    // Unlike CalculateKernelByLetters this uses known kernels alone and doesn't guess from
    // rectangles; -1 for both ends stands for none. Marks take part here if they have a kernel.
    Vtl::CArray<CSRect> kernels;
    for (const auto& word : words)
        if (word->HasKernel())
            kernels.Add(word->GetKernelRect());
    const CSInterval kernel = kernels.empty() ? CSInterval(-1, -1) : findCommonBand(kernels, IsVertical);
    KernelStart = kernel.start;
    KernelEnd = kernel.end;
}

void CLineFragment::SplitAtPosition(int x, Vtl::CPtr<CLineFragment>& left, Vtl::CPtr<CLineFragment>& right) const
{
    left = right = nullptr;
    for (const auto& word : words) {
        // A word is never cut but goes whole to the side of its centre. One from 10 to 30 has its
        // centre at 20 and goes right when x is 20. A side that gets no word stays null.
        auto& part = (word->GetRect().left + word->GetRect().right) / 2 < x ? left : right;
        if (!part)
            part = new CLineFragment(IsInverted, IsVertical);
        part->AddWordFragment(word);
    }
    // Both parts keep the band of the whole line. This has to follow the last AddWordFragment,
    // which would overwrite it with a band from the part's own words.
    for (const auto& part : {left, right}) {
        if (part) {
            part->KernelStart = KernelStart;
            part->KernelEnd = KernelEnd;
        }
    }
}

bool CLineFragment::ExtractXText(const Vtl::CRect& rect, Vtl::CUnicodeString& text) const
{
    // The text is appended to what the caller already has, so success is judged by growth.
    const auto oldSize = text.size();
    forEachTextRun([&](const CXTextRunObjectInfo& run) {
        for (int i = run.From; i < run.To; ++i) {
            const CXCharacter& character = run.Source->Characters[i];
            const int x = (character.Rect.left + character.Rect.right) / 2;
            const int y = (character.Rect.top + character.Rect.bottom) / 2;
            // A character belongs to the rectangle if the pixel at its centre does. U+FFFD is the
            // Unicode replacement character and carries no text.
            if (character.Code != 0xFFFD && rect.Contains({x, y, x + 1, y + 1}))
                text += static_cast<char16_t>(character.Code);
        }
    });
    return text.size() > oldSize;
}

int CLineFragment::ExtractOrientationByXInfo(bool) const
{
    // Empty means that no run was seen yet, -1 that runs disagree. Rotations 0, 1, 0 lead to 0,
    // -1, -1: a later match can't undo the disagreement.
    std::optional<int> rotation;
    forEachTextRun([&](const CXTextRunObjectInfo& run) {
        rotation = !rotation || *rotation == run.Source->Rotation ? run.Source->Rotation : -1;
    });
    return rotation.value_or(-1);
}

// The words that aren't marks; all, if there are only marks.
Vtl::CArray<const CWordFragment*> CLineFragment::getWordsOfLetters() const
{
    Vtl::CArray<const CWordFragment*> letters;
    // The pointers are borrowed from the words and don't keep them alive.
    letters.Reserve(words.Size());
    for (const bool withMarks : {false, true})
        if (letters.empty())
            for (const auto& word : words)
                if (withMarks || !isMark(*word))
                    letters.push_back(word);
    return letters;
}

template<class TVisitor>
void CLineFragment::forEachTextRun(const TVisitor& visit) const
{
    // Items of other kinds fail the cast and are skipped.
    for (const auto& word : words)
        if (word->XInfo)
            for (const auto& item : word->XInfo->Items)
                if (const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(&*item))
                    visit(*run);
}

}

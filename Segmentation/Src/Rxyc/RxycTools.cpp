/*
 * Answers the questions about words and cuts that splitters share: whether a word counts as text,
 * whether it belongs to a block, and where a cut can pass without hitting it. Where reliability
 * matters, it is judged by the block's language group, so the same word can count in one block and
 * not in another. Except for RemoveSplitPointsCrossingText, which changes the list it is given,
 * the functions only compute.
 */
#include "Rxyc/RxycTools.h"

#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

constexpr int minReliableQuality = 272;
constexpr int minReliableQualityInSpecialLanguages = 256;

bool IsReliableWordFragment(int languageGroup, const CWordFragment& word)
{
    // With a quality of 260 a word is reliable only in a special language group; from 272 on the
    // group doesn't matter.
    return word.TextQuality >= minReliableQuality || (word.TextQuality >= minReliableQualityInSpecialLanguages &&
                                                         Glossaro::IsSpecialLanguageGroup(languageGroup));
}

bool SticksOut(const CSRect& object, const CSRect& reference)
{
    // The stricter limit holds: an object of 100 x 40 in a reference of 400 x 160 may protrude by
    // min(10, 20) = 10 pixels, and sticks out at 11.
    const int margin =
        std::min(std::min(object.Width(), object.Height()) / 4, std::min(reference.Width(), reference.Height()) / 8);
    return object.left + margin < reference.left || object.right - margin > reference.right ||
           object.top + margin < reference.top || object.bottom - margin > reference.bottom;
}

Vtl::CArray<const CWordFragment*> CollectOwnWords(const CRxycBlock& block)
{
    Vtl::CArray<const CWordFragment*> words;
    for (const auto& word : block.GetWordFragments()) {
        const CSRect& rect = word->GetRect();
        if (2 * GetArea(rect & block.GetRect()) >= GetArea(rect) &&
            IsReliableWordFragment(block.GetLanguageGroup(), *word))
            words.Add(word);
    }
    return words;
}

static bool intersectsWord(const CSRect& rect, const CRxycBlock& block, int dx, int dy, bool mustBeReliable)
{
    const CWordFragments& words = block.GetWordFragments();
    return std::ranges::any_of(words.GetMapBody().FindOverlapping(rect), [&](int index) {
        const CWordFragment& word = *words[index];
        // The map is searched with the whole rectangle and then each hit is shrunk, which can only
        // lose hits. Negative margins would enlarge words that the map had already passed over.
        return Intersects(Inflated(word.GetRect(), -dx, -dy), rect) &&
               (!mustBeReliable || IsReliableWordFragment(block.GetLanguageGroup(), word));
    });
}

bool IntersectsWordFragment(const CSRect& rect, const CRxycBlock& block, int dx, int dy)
{
    return intersectsWord(rect, block, dx, dy, false);
}

bool IntersectsReliableWordFragment(const CSRect& rect, const CRxycBlock& block, int dx, int dy)
{
    return intersectsWord(rect, block, dx, dy, true);
}

void RemoveSplitPointsCrossingText(const CRxycBlock& block, CSplitPoints& splitPoints)
{
    CSplitPoints clear;
    for (const auto& splitPoint : splitPoints)
        if (!IntersectsWordFragment(splitPoint->GetRect(), block))
            clear.Add(splitPoint);
    if (!clear.empty())
        splitPoints = std::move(clear);
}

int CalculateCutCoordinate(const CSplitPoint& splitPoint, const CSRect& parent, const Vtl::CArray<CSRect>& rectsToAvoid)
{
    const int position = splitPoint.GetPosition();
    const CSInterval thickness = splitPoint.GetExtentAcross(), room = GetExtentAcross(parent, splitPoint.IsVertical());
    int low = std::max<int>(thickness.start - 1, room.start), high = std::min<int>(thickness.end + 1, room.end);
    for (const CSRect& rect : rectsToAvoid) {
        const CSInterval taken = GetExtentAcross(rect & parent, splitPoint.IsVertical());
        if (taken.IsEmpty() || low > taken.end || high < taken.start)
            continue;
        // Each rectangle narrows the range from one side. With a range of 99 to 111 and the
        // position at 105, an obstacle at 103 to 120 moves the cut to 103, one at 90 to 107 moves
        // it to 107, and one at 90 to 120 leaves it at 105.
        if (low <= taken.start)
            high = taken.start;
        else if (high >= taken.end)
            low = taken.end;
        else
            return position; // no way around it
    }
    return position > high ? high : std::max(position, low);
}

bool LineFragmentCutsWord(const CLineFragment& line, int coordinate, bool isCutVertical)
{
    const auto isCut = [&](const CRectangularArea* object) {
        // Extents are half-open: a word from 10 to 20 is cut at 19, but not at 20.
        const CSInterval extent = GetExtentAcross(object->GetRect(), isCutVertical);
        return !object->GetRect().IsEmpty() && extent.start <= coordinate && coordinate < extent.end;
    };
    return isCut(&line) && std::ranges::any_of(line.GetWordFragments(), isCut);
}

}

// Words come from left to right, and each joins the line of the nearest word before it that fits. What stands before it
// is known for every pixel row. Vertical words come transposed.

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/Src/PageObjects/LastSeen.h"
#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Document/Src/PageObjects/Reading.h"

#include <climits>
#include <cmath>

namespace Velmora {

namespace {

// A word as the search for lines sees it.
struct CLineWord {
    const CWordFragment* Fragment;
    CSRect Rect;
    CSInterval Band;     // the pixel rows of the small letters
    double LetterHeight; // 0: a picture, which shares its line with nothing
    bool IsMark;
    int Line = -1;

    double Middle() const { return (Rect.top + Rect.bottom) / 2.; }
};

struct CLine {
    Vtl::CPtr<CLineFragment> Fragment;
    int LastWord = 0; // the one that others may follow
    int Right = 0;
};

// Finds the lines of words of one polarity and one direction.
class CLinesFinder {
public:
    CLinesFinder(const CRectangularAreasMapBody& obstacles, const CLinesParams& params, bool isVertical)
        : obstacles(obstacles), params(params), isVertical(isVertical)
    {
    }
    void Find(const CWords& fragments, Vtl::CArray<Vtl::CPtr<const CLineFragment>>& found);

private:
    CLineWord createWord(const CWordFragment& fragment) const;
    void findPictures();
    void enter(int index, PageObjects::CLastSeen& last) const;
    void joinLine(CLineWord& word, const PageObjects::CLastSeen& last);
    bool canFollow(const CLineWord& word, const CLineWord& previous);
    bool isIndexOf(const CLineWord& index, const CLineWord& word) const;
    bool isObstacleBetween(const CLineWord& word, const CLineWord& previous);

    const CRectangularAreasMapBody& obstacles;
    const CLinesParams& params;
    const bool isVertical;
    Vtl::CArray<CLineWord> words;
    Vtl::CArray<CLine> lines;
    Vtl::CArray<const CRectangularArea*> nearObstacles; // here to keep its memory
};

}

static bool isAtMost(double length, const Vtl::rational& ratio, double unit)
{
    return length * static_cast<double>(ratio.Denominator()) <= unit * static_cast<double>(ratio.Numerator());
}

// What is drawn in a row with a text, such as a scratch, an icon or a high bracket, may be so large that the line would
// hardly pass for text. Then it gets a line of its own, unless it is drawn over a word, as the frame of a stamp is.
static void addLine(const Vtl::CPtr<CLineFragment>& line, Vtl::CArray<Vtl::CPtr<const CLineFragment>>& found)
{
    constexpr CQuality surelyText(768);
    const auto& words = line->GetWordFragments();
    const auto isSure = [&](const auto& word) { return word->TextQuality >= surelyText; };
    if (line->GetTextQuality() >= surelyText || std::ranges::none_of(words, isSure)) {
        found.push_back(line);
        return;
    }
    const auto isDrawn = [](const auto& word) {
        return std::max(word->TextQuality, word->PunctuationQuality) == CQuality::WorstQuality;
    };
    const auto isOverWord = [&](const auto& drawing) {
        const CSRect rect = PageObjects::ReadingRect(*drawing);
        const int middle = (rect.left + rect.right) / 2;
        return std::ranges::any_of(words, [&](const auto& word) {
            const CSRect place = PageObjects::ReadingRect(*word);
            return !isDrawn(word) && place.left <= middle && middle < place.right;
        });
    };
    const Vtl::CPtr<CLineFragment> text(new CLineFragment(line->IsInverted, line->IsVertical));
    for (const auto& word : words) {
        if (!isDrawn(word) || isOverWord(word)) {
            text->AddWordFragment(word);
            continue;
        }
        const Vtl::CPtr<CLineFragment> drawing(new CLineFragment(line->IsInverted, line->IsVertical));
        drawing->AddWordFragment(word);
        found.push_back(drawing);
    }
    found.push_back(text);
}

void CLinesFinder::Find(const CWords& fragments, Vtl::CArray<Vtl::CPtr<const CLineFragment>>& found)
{
    int top = INT_MAX, bottom = 0;
    for (const CWordFragment* const fragment : fragments) {
        words.push_back(createWord(*fragment));
        top = std::min<int>(top, words.back().Rect.top);
        bottom = std::max<int>(bottom, words.back().Rect.bottom);
    }
    findPictures();
    std::ranges::stable_sort(words, [](const CLineWord& a, const CLineWord& b) {
        return a.Rect.left != b.Rect.left ? a.Rect.left < b.Rect.left : a.Rect.top < b.Rect.top;
    });

    PageObjects::CLastSeen last(top, bottom);
    for (int i = 0; i < words.Size(); ++i) {
        CLineWord& word = words[i];
        joinLine(word, last);
        if (word.Line < 0) {
            word.Line = lines.Size();
            lines.push_back({new CLineFragment(word.Fragment->IsInverted, isVertical), i, word.Rect.right});
        }
        CLine& line = lines[word.Line];
        line.Fragment->AddWordFragment(word.Fragment);
        line.Right = std::max<int>(line.Right, word.Rect.right);
        // What follows a mark or an index is compared with the word before it.
        const CLineWord& before = words[line.LastWord];
        if ((word.IsMark && !before.IsMark) || isIndexOf(word, before))
            continue;
        line.LastWord = i;
        enter(i, last);
    }
    for (const CLine& line : lines)
        addLine(line.Fragment, found);
}

void CLinesFinder::enter(int index, PageObjects::CLastSeen& last) const
{
    // Marks may stand above or below the words that they belong to, but belong to a word beside them before all.
    const CLineWord& word = words.data()[index];
    const double above = word.IsMark ? word.Rect.Height() : word.LetterHeight;
    const double below = word.IsMark ? word.Rect.Height() : word.LetterHeight / 2;
    last.Enter(static_cast<int>(std::floor(word.Band.start - above)),
        static_cast<int>(std::ceil(word.Band.end + below)), index, [&](int other, int y) {
            const CLineWord& there = words.data()[other];
            return y < there.Band.start || y >= there.Band.end;
        });
    last.Enter(word.Rect.top, word.Rect.bottom, index, [](int, int) { return true; });
}

CLineWord CLinesFinder::createWord(const CWordFragment& fragment) const
{
    const CSRect rect = PageObjects::ReadingRect(fragment);
    const bool isMark = PageObjects::IsMark(fragment);
    const int kernelHeight = fragment.GetKernelHeight();
    if (kernelHeight < 0)
        return {&fragment, rect, {rect.top, rect.bottom}, rect.Height() * 2 / 3., isMark};
    return {&fragment, rect, {fragment.KernelStart, fragment.KernelEnd}, static_cast<double>(kernelHeight), isMark};
}

// Photographs side by side are as close as words are, measured by their own height, and so is a comma above one.
void CLinesFinder::findPictures()
{
    constexpr int leastHeight = 12; // in small letters: several lines of text
    std::vector<int> letterHeights;
    for (const CLineWord& word : words)
        if (PageObjects::IsWord(*word.Fragment))
            letterHeights.push_back(word.Band.Length());
    const int usualHeight = FindMedian(letterHeights);
    for (CLineWord& word : words)
        if (usualHeight > 0 && !PageObjects::IsText(*word.Fragment) && word.Rect.Height() >= leastHeight * usualHeight)
            word.LetterHeight = 0;
}

void CLinesFinder::joinLine(CLineWord& word, const PageObjects::CLastSeen& last)
{
    double least = HUGE_VAL;
    const auto visit = [&](int index) {
        const CLineWord& previous = words.data()[index];
        const double distance = std::max(0, word.Rect.left - lines.data()[previous.Line].Right) +
                                std::abs(word.Band.end - previous.Band.end);
        if (distance < least && lines.data()[previous.Line].LastWord == index && canFollow(word, previous)) {
            least = distance;
            word.Line = previous.Line;
        }
    };
    if (word.IsMark) {
        const int middle = (word.Rect.top + word.Rect.bottom) / 2;
        last.Visit(middle, middle + 1, visit);
    } else {
        last.Visit(word.Rect.top, word.Rect.bottom, visit);
    }
}

static bool standsBeside(const CLineWord& mark, const CLineWord& word)
{
    return mark.Middle() >= word.Band.start - word.LetterHeight &&
           mark.Middle() <= word.Band.end + word.LetterHeight / 2;
}

// What the bands of both have in common; a mark counts as if it were as high as the other word.
static CSInterval getCommonBand(const CLineWord& a, const CLineWord& b)
{
    if (a.IsMark)
        return b.Band;
    if (b.IsMark)
        return a.Band;
    return {std::max(a.Band.start, b.Band.start), std::min(a.Band.end, b.Band.end)};
}

// Raised or lowered letters, no larger ones, that start where the word or its other indices end. What lies above or
// below the word itself is the next row of a narrow column.
bool CLinesFinder::isIndexOf(const CLineWord& index, const CLineWord& word) const
{
    const double maxGap = 0.5 * word.LetterHeight;
    const int overlap = std::min(index.Rect.right, word.Rect.right) - index.Rect.left;
    const int narrower = std::min(index.Rect.Width(), word.Rect.Width());
    return index.Fragment->HasKernel() && word.Fragment->HasKernel() && index.LetterHeight <= 1.1 * word.LetterHeight &&
           overlap <= std::min(maxGap, 0.5 * narrower) && index.Rect.left <= lines[word.Line].Right + maxGap &&
           standsBeside(index, word) && 2 * getCommonBand(index, word).Length() < index.Band.Length();
}

bool CLinesFinder::canFollow(const CLineWord& word, const CLineWord& previous)
{
    const double smaller = std::min(word.LetterHeight, previous.LetterHeight);
    if (smaller == 0)
        return false;
    const double larger = std::max(word.LetterHeight, previous.LetterHeight);
    const double letterHeight = word.IsMark == previous.IsMark ? larger
                                : word.IsMark                  ? previous.LetterHeight
                                                               : word.LetterHeight;
    const double textHeight = params.TextHeight == -1 ? 2 * letterHeight : params.TextHeight;
    if (!isAtMost(word.Rect.left - lines[previous.Line].Right, params.MaxGap, textHeight))
        return false;
    if (word.IsMark && previous.IsMark) {
        if (std::abs(word.Middle() - previous.Middle()) > std::max(word.Rect.Height(), previous.Rect.Height()))
            return false;
    } else if (word.IsMark || previous.IsMark) {
        if (word.IsMark ? !standsBeside(word, previous) : !standsBeside(previous, word))
            return false;
    } else {
        if (isIndexOf(word, previous))
            return !isObstacleBetween(word, previous);
        const int common = getCommonBand(word, previous).Length();
        const int shift = std::abs(word.Band.end - previous.Band.end);
        if (2 * common < std::min(word.Band.Length(), previous.Band.Length()) ||
            (params.MaxShift < 1 && !isAtMost(shift, params.MaxShift, textHeight)) ||
            !isAtMost(larger - smaller, params.MaxGrowth, smaller))
            return false;
    }
    return !isObstacleBetween(word, previous);
}

// An obstacle counts when its centre lies between both centres and when it covers half of the common band.
bool CLinesFinder::isObstacleBetween(const CLineWord& word, const CLineWord& previous)
{
    if (obstacles.GetObjectsCount() == 0)
        return false;
    const CSInterval band = getCommonBand(previous, word);
    const auto [from, to] = std::minmax({previous.Rect.left + previous.Rect.right, word.Rect.left + word.Rect.right});
    const CSRect between(from / 2, band.start, (to + 1) / 2, band.end);
    nearObstacles.clear();
    CRectangularAreasMap<const CRectangularArea>(obstacles).GetObjectsInRect(
        isVertical ? PageObjects::Transpose(between) : between, nearObstacles);
    return std::ranges::any_of(nearObstacles, [&](const CRectangularArea* obstacle) {
        const CSRect rect = isVertical ? PageObjects::Transpose(obstacle->GetRect()) : obstacle->GetRect();
        const int centre = rect.left + rect.right; // twice, like those of the words
        const int covered = std::min(rect.bottom, band.end) - std::max(rect.top, band.start);
        return centre > from && centre < to && 2 * covered >= band.Length();
    });
}

Vtl::CPtr<CLineFragments> IObjectsExtraction::BuildLines(
    const CWords& words, const CObstacles& obstacles, const CLinesParams& params) const
{
    CRectangularAreasMapBody obstaclesMap;
    obstaclesMap.SetEstimatedObjectsCount(obstacles.Size());
    for (const CRectangularArea* const obstacle : obstacles)
        obstaclesMap.AddObject(obstacle);

    CWords alike[2][2]; // vertical, inverted
    for (const CWordFragment* const word : words)
        alike[word->IsVertical][word->IsInverted].push_back(word);
    Vtl::CArray<Vtl::CPtr<const CLineFragment>> found;
    for (const bool isVertical : {false, true})
        for (const CWords& group : alike[isVertical])
            CLinesFinder(obstaclesMap, params, isVertical).Find(group, found);

    const Vtl::CPtr<CLineFragments> lines(new CLineFragments);
    PageObjects::AddSorted(*lines, found);
    return lines;
}

}

// The gaps of a row are of two kinds, those between letters and those between words. It is cut so that the means of
// both kinds differ most, which suits justified and spaced text alike. Rows of a typewriter are cut by its pitch: there
// the white beside an i is nearly as wide as a space beside an m.
//
// How surely a word is one of letters is the product of ramps over what print has in common: the size, the thickness of
// strokes, the share of ink, letters that keep to the row's band and have few strokes each, and enough of them.

#include "Platform/Document/Src/PageObjects/TextWords.h"

#include "Platform/Document/Src/PageObjects/Pitch.h"
#include "Platform/Vantle/Rational.h"

#include <climits>
#include <numeric>
#include <span>

namespace Velmora::PageObjects {

static int findWidestGapInWords(std::vector<int> gaps, int touchingCount, int letterHeight)
{
    // A row may have but one kind of gap: letters that touch and a gap as wide as letters are high stand for the other.
    // In thick print all gaps are narrower.
    const bool isThick = touchingCount > 2 && 2 * touchingCount > std::ssize(gaps);
    for (int& gap : gaps)
        gap = std::clamp(gap, 0, letterHeight);
    gaps.insert(gaps.end(), touchingCount + 1, 0);
    gaps.push_back(isThick ? 2 * letterHeight / 3 : letterHeight);
    std::ranges::sort(gaps);

    const double sum = std::accumulate(gaps.begin(), gaps.end(), 0.);
    const int count = static_cast<int>(gaps.size());
    double narrowSum = 0, greatestDifference = 0;
    int widest = 0;
    for (int narrow = 1; narrow < count; ++narrow) {
        const int wide = count - narrow;
        narrowSum += gaps[narrow - 1];
        const double step = (sum - narrowSum) / wide - narrowSum / narrow; // between the means
        const double difference = step * step * narrow * wide;
        if (difference > greatestDifference) {
            greatestDifference = difference;
            widest = gaps[narrow - 1];
        }
    }
    return widest;
}

int CountTouchingLetters(const CSInterval& place, int height, int horzRuns, int letterHeight)
{
    return std::max(std::min(place.Length() / std::max(letterHeight, 1), horzRuns / std::max(height, 1)) - 1, 0);
}

std::vector<int> FindWordEnds(const std::vector<CSInterval>& parts, int letterHeight, int touchingCount)
{
    std::vector<int> gaps; // before each part but the first
    int end = parts[0].end;
    for (size_t i = 1; i < parts.size(); ++i) {
        gaps.push_back(parts[i].start - end);
        end = std::max<int>(end, parts[i].end);
    }
    const int widestGap = findWidestGapInWords(gaps, touchingCount, letterHeight);
    std::vector<int> ends;
    for (size_t i = 0; i < gaps.size(); ++i)
        if (gaps[i] > widestGap)
            ends.push_back(static_cast<int>(i) + 1);
    ends.push_back(static_cast<int>(parts.size()));
    return ends;
}

namespace {

class CWordsFinder {
public:
    CWordsFinder(const CTextRows& text, const CTextRowsParams& params)
        : text(text), params(params), pitch(FindPitch(text))
    {
    }
    Vtl::CArray<CTextWord> Find();

private:
    void findRepeatedSigns();
    void splitRow(const CTextRow& row);
    void addWord(const CTextRow& row, std::span<const CPart> parts);
    void rateWord(const CTextRow& row, std::span<const CPart> parts, CTextWord& word) const;
    bool isBitOfRule(const CPart& part) const;
    double rateRow(const CTextRow& row) const;
    bool isEmblem(const CTextRow& row) const;
    bool isSignature(const CTextRow& row) const;
    bool isNumberOfChapter(const CTextRow& row, const CPart& letter) const;
    double rateInBand(const CTextRow& row, std::span<const CPart> parts, const CPart& whole) const;
    double rateInFormula(const CTextRow& row, std::span<const CPart> parts, const CPart& whole) const;
    template<class TPredicate>
    double findShareOfLetters(std::span<const CPart> parts, const TPredicate& isGood) const;
    double rateInk(const CTextRow& row, std::span<const CPart> parts, const CPart& whole, int height) const;
    bool isSimple(const CPart& letter) const;
    bool isInBand(const CTextRow& row, const CPart& letter) const;

    const CTextRows& text;
    const CTextRowsParams& params;
    const double pitch;               // of a typewriter; 0: none
    std::vector<bool> isRepeatedSign; // by row
    double rowQuality = 0;            // of the row that is being split
    Vtl::CArray<CTextWord> words;
};

}

Vtl::CArray<CTextWord> CWordsFinder::Find()
{
    findRepeatedSigns();
    for (const CTextRow& row : text.Rows)
        if (row.PartCount > 0)
            splitRow(row);
    for (int i = 0; i < text.Parts.Size(); ++i)
        if (text.Parts[i].Row < 0)
            words.push_back({.FirstPart = i, .PartCount = 1});
    return std::move(words);
}

// The x that marks cells of a table is lower than the text of the page, and stands far from any. But there are more of
// it, beside and below each other.
void CWordsFinder::findRepeatedSigns()
{
    constexpr int minOthers = 3;
    constexpr size_t maxSigns = 1000; // more are the dots of a pattern
    isRepeatedSign.assign(text.Rows.size(), false);
    std::vector<int> signs;
    for (int i = 0; i < text.Rows.Size(); ++i) {
        const CTextRow& row = text.Rows[i];
        const bool isLow = row.Height() < text.UsualHeight && 2 * row.Height() >= text.UsualHeight;
        if (!isLow || row.LetterCount != 1 || row.PartCount != 1)
            continue;
        const CPart& sign = text.Parts[row.FirstPart];
        if (!sign.IsSolid() && sign.Height() <= 2 * sign.Width())
            signs.push_back(i);
    }
    if (signs.size() > maxSigns)
        return;
    const int tolerance = text.UsualHeight / 12 + 1;
    const auto isSimilar = [&](int a, int b) { return std::abs(a - b) <= tolerance; };
    const auto isSame = [&](const CPart& a, const CPart& b) {
        const bool isLevel = isSimilar(a.Bottom - a.Fall, b.Bottom - b.Fall);
        const bool isBelow = std::abs(a.Left + a.Right - b.Left - b.Right) <= a.Width();
        return (isLevel || isBelow) && isSimilar(a.Height(), b.Height()) && isSimilar(a.Width(), b.Width());
    };
    const auto getPart = [&](int row) -> const CPart& { return text.Parts[text.Rows[row].FirstPart]; };
    for (const int sign : signs) {
        isRepeatedSign[sign] =
            std::ranges::count_if(signs, [&](int other) { return isSame(getPart(sign), getPart(other)); }) > minOthers;
    }
}

void CWordsFinder::splitRow(const CTextRow& row)
{
    const std::span<const CPart> parts(text.Parts.data() + row.FirstPart, row.PartCount);
    std::vector<CSInterval> places;
    int touchingCount = 0;
    for (const CPart& part : parts) {
        places.emplace_back(part.Left, part.Right);
        touchingCount += CountTouchingLetters(places.back(), part.Height(), part.HorzRuns, row.Height());
    }
    rowQuality = rateRow(row);
    int first = 0;
    const std::vector<int> ends = HasPitch(text, row, pitch) ? FindTypedWordEnds(places, pitch)
                                                             : FindWordEnds(places, row.Height(), touchingCount);
    for (const int end : ends) {
        addWord(row, parts.subspan(first, end - first));
        first = end;
    }
}

// All parts as if they were one.
static CPart unite(std::span<const CPart> parts)
{
    CPart whole = parts[0];
    for (const CPart& part : parts.subspan(1)) {
        whole.Top = std::min(whole.Top, part.Top);
        whole.Right = std::max(whole.Right, part.Right);
        whole.Bottom = std::max(whole.Bottom, part.Bottom);
        whole.BlackPixels += part.BlackPixels;
        whole.HorzRuns += part.HorzRuns;
        whole.VertRuns += part.VertRuns;
    }
    return whole;
}

void CWordsFinder::addWord(const CTextRow& row, std::span<const CPart> parts)
{
    CTextWord word;
    word.Row = static_cast<int>(&row - text.Rows.data());
    word.FirstPart = static_cast<int>(parts.data() - text.Parts.data());
    word.PartCount = static_cast<int>(parts.size());
    word.LetterCount = static_cast<int>(std::ranges::count(parts, true, &CPart::IsLetter));

    rateWord(row, parts, word);
    words.push_back(word);
}

// What tables put into empty cells: a dash, and a star or a small number that points to a note.
static bool isDashWithNote(std::span<const CPart> parts, int height)
{
    const CPart& dash = parts[0];
    if (parts.size() < 2 || parts.size() > 3 || !dash.IsSolid() || dash.Width() < 2 * dash.Height() ||
        4 * dash.Width() < height || dash.Width() > 3 * height || 3 * dash.Height() > height)
        return false;
    return std::ranges::all_of(parts.subspan(1), [&](const CPart& sign) {
        return sign.Height() <= height && sign.Width() <= height && sign.Top < dash.Top &&
               2 * (sign.Left - dash.Right) <= height;
    });
}

// The small charts that tables show in their cells: solid bars, several times as high as text.
static bool areBars(std::span<const CPart> parts, int textHeight)
{
    return textHeight > 0 && std::ranges::all_of(parts, [&](const CPart& bar) {
        return bar.IsSolid() && bar.Height() >= 2 * bar.Width() && 4 * bar.Width() >= textHeight &&
               bar.Height() >= 2 * textHeight && bar.Height() <= 10 * textHeight;
    });
}

// Something thicker both ways than text is high, on a line through at least half of it. That may be a headline, too, if
// it is underlined or its letters hang on a line, as in Hindi. But where upright bars have one stroke in a pixel
// column, letters mostly have more, and unlike lying bars they have about as many stems as level strokes.
static bool areColumnsOnAxis(const CPart& part, int textHeight)
{
    const bool hasLetters = 2 * part.VertRuns > 3 * part.Width() && 4 * part.HorzRuns >= 3 * part.VertRuns;
    return !hasLetters && part.Height() >= 3 * textHeight && 2 * part.MaxHorzRun >= part.Width() &&
           part.BlackPixels >= static_cast<long long>(textHeight) * std::max(part.HorzRuns, part.VertRuns);
}

// The columns of a chart stand on one line, too, and are as far apart as large letters. But most of their ink is in
// solid bars, and these differ in height, as those of I and l don't. Where the axis is drawn, it may join them all. A
// small chart in a cell stays in the row of its table.
static bool areColumnsOfChart(std::span<const CPart> parts, int textHeight)
{
    constexpr int minBars = 3, minWidth = 15; // in heights of the text
    if (textHeight <= 0 || parts.back().Right - parts.front().Left < minWidth * textHeight)
        return false;
    if (parts.size() == 1)
        return areColumnsOnAxis(parts.front(), textHeight);
    long long ink = 0, solidInk = 0;
    int bars = 0, lowest = INT_MAX, highest = 0;
    for (const CPart& part : parts) {
        ink += part.BlackPixels;
        if (!part.IsSolid() || part.Height() < textHeight)
            continue;
        ++bars;
        solidInk += part.BlackPixels;
        lowest = std::min(lowest, part.Height());
        highest = std::max(highest, part.Height());
    }
    return bars >= minBars && highest >= 3 * textHeight && 5 * lowest <= 4 * highest && 3 * solidInk >= 2 * ink;
}

void CWordsFinder::rateWord(const CTextRow& row, std::span<const CPart> parts, CTextWord& word) const
{
    if (areBars(parts, text.UsualHeight)) {
        // They belong into their cells as words do, however few they are: what is less sure passes for dirt there.
        word.TextQuality = CQuality(720);
        return;
    }
    const CPart whole = unite(parts);
    if (isBitOfRule(whole) || areColumnsOfChart(parts, text.UsualHeight))
        return;
    const bool isSmall = whole.Height() <= 0.9 * row.Height() && whole.Width() <= 1.5 * row.Height();
    const bool canBeMark =
        word.LetterCount == 0 || (row.LetterCount >= 4 && isSmall) || isDashWithNote(parts, text.UsualHeight);
    double quality = word.LetterCount == 0 ? 0 : rowQuality * rateInBand(row, parts, whole);
    word.IsLevel = quality >= 0.5;
    if (quality < 1 && !canBeMark)
        quality = std::max(quality, rowQuality * rateInFormula(row, parts, whole));
    if (quality >= 0.5) {
        word.TextQuality = CQuality(quality >= 0.96 ? 1024 : Vtl::Round(1024 * quality));
    } else if (canBeMark) {
        word.TextQuality = CQuality(64);
        word.PunctuationQuality = CQuality::BestQuality;
    }
}

// Upright, and much thinner than the strokes of letters. Worn rules and the streaks beside scanned pages are ragged.
bool CWordsFinder::isBitOfRule(const CPart& part) const
{
    return part.Height() > 4 * part.Width() && part.Stroke() <= 0.6 * text.UsualStroke;
}

// 0 up to start, 1 from end on.
static double up(double value, double start, double end)
{
    return std::clamp((value - start) / (end - start), 0., 1.);
}

static double down(double value, double start, double end)
{
    return 1 - up(value, start, end);
}

// Its size, and whether there are enough letters to believe in text.
double CWordsFinder::rateRow(const CTextRow& row) const
{
    if ((text.IsMostlyBlots && row.IsShort() && row.NeighbourHeight == 0) || isSignature(row))
        return 0;
    const double height = row.Height(), points = height / params.Point;
    const double size = up(points, 1.6, 2.6) * down(points, 50, 90);

    double estimate = 0; // letters may touch
    const CPart* letter = nullptr;
    for (int i = row.FirstPart; i < row.FirstPart + row.PartCount; ++i) {
        const CPart& part = text.Parts.data()[i];
        if (!part.IsLetter)
            continue;
        estimate += std::max(1., part.Width() / (0.8 * part.Height()));
        letter = &part;
    }
    const int letters = Vtl::Round(estimate);
    if (letters >= 4 || letters == 0)
        return size;
    const bool isAlone = row.LetterCount == 1, isSlim = letter->Height() > 3 * letter->Width();
    // Dollar signs and brackets are about twice as high as small letters. What is so high, alone and slim is rather a
    // blot.
    const double highest = isAlone && isSlim ? 5 / 3. : 2.1;
    const auto isLike = [&](int other) { return 4 * height >= 3 * other && height <= highest * other; };
    const bool isUsual =
        isLike(text.UsualHeight) || isLike(row.NeighbourHeight) || isRepeatedSign[&row - text.Rows.data()];
    const double usual[] = {0.9, 1, 1}, unusual[] = {isNumberOfChapter(row, *letter) ? 0.6 : 0, 0.6, 0.85};
    const double evidence = isUsual ? usual[letters - 1] : isEmblem(row) ? 0 : unusual[letters - 1];
    const bool isBar = isAlone && letter->IsSolid() && (isSlim || letter->Width() > 2 * letter->Height());
    return size * evidence * (isBar ? 0.6 : 1);
}

// Something large that is drawn around something else, as in the sign of a company.
bool CWordsFinder::isEmblem(const CTextRow& row) const
{
    const std::span<const CPart> parts(text.Parts.data() + row.FirstPart, row.PartCount);
    return std::ranges::any_of(parts, [&](const CPart& outer) {
        return outer.Height() >= 3 * text.UsualHeight && std::ranges::any_of(parts, [&](const CPart& inner) {
            return outer.Left < inner.Left && inner.Right < outer.Right && outer.Top < inner.Top &&
                   inner.Bottom < outer.Bottom;
        });
    });
}

// Large and written with a thin pen that was seldom lifted. Printed letters so large stand apart or, in scripts that
// look like handwriting, are thicker.
bool CWordsFinder::isSignature(const CTextRow& row) const
{
    constexpr double thickestPen = 1 / 30.; // by the height of the largest letter
    const int minHeight = 2 * text.UsualHeight;
    if (params.Script.JoinsLetters || text.UsualHeight == 0 || row.Height() < minHeight)
        return false;
    int width = 0, joinedWidth = 0, height = 0;
    double pen = 0;
    for (int i = row.FirstPart; i < row.FirstPart + row.PartCount; ++i) {
        const CPart& part = text.Parts.data()[i];
        height = std::max(height, part.Height());
        width += part.Width();
        const bool areLettersJoined = part.Height() >= minHeight && 2 * part.Width() >= 3 * part.Height() &&
                                      2 * part.HorzRuns >= 5 * part.Height();
        if (areLettersJoined) {
            joinedWidth += part.Width();
            pen = std::max(pen, part.Stroke());
        }
    }
    return 2 * joinedWidth >= width && pen <= thickestPen * height;
}

// A large character with white all around. Blots seldom stand alone, and few drawings have the strokes of a letter.
// Icons stand close before a text.
bool CWordsFinder::isNumberOfChapter(const CTextRow& row, const CPart& letter) const
{
    const int height = letter.Height(), marginBeside = 2 * height, marginAbove = height / 2;
    if (row.LetterCount != 1 || text.UsualHeight == 0 || height < 2 * text.UsualHeight)
        return false;
    const auto isWithin = [](double value, double least, double greatest) {
        return least <= value && value <= greatest;
    };
    if (letter.IsSolid() || !isSimple(letter) || letter.HoleCount > 2 ||
        !isWithin(letter.Stroke() / height, 0.04, 0.25) ||
        !isWithin(static_cast<double>(letter.Width()) / height, 0.34, 1.2))
        return false;
    return std::ranges::none_of(text.Parts, [&](const CPart& other) {
        return other.Id != letter.Id && other.Left < letter.Right + marginBeside &&
               letter.Left < other.Right + marginBeside && other.Top < letter.Bottom + marginAbove &&
               letter.Top < other.Bottom + marginAbove;
    });
}

// Height is that of the small letters.
double CWordsFinder::rateInk(const CTextRow& row, std::span<const CPart> parts, const CPart& whole, int height) const
{
    const double ink = whole.BlackPixels;
    const double stroke = ink / (whole.HorzRuns + whole.VertRuns) / height;
    double solidity = whole.IsSolid() ? ink / (whole.Width() * whole.Height()) : 0;
    // What stands alone and solid in a row of text is a bullet, unless it's slim: of I and l there is only a stroke.
    if (parts.size() == 1 && row.LetterCount >= 4 && whole.IsSolid())
        solidity = whole.Width() <= 0.4 * height ? 0 : 1;
    return up(stroke, 0.02, 0.05) * down(stroke, 0.42, 0.65) * up(ink / (whole.Width() * height), 0.04, 0.12) *
           down(solidity, 0.75, 1);
}

// By width.
template<class TPredicate>
double CWordsFinder::findShareOfLetters(std::span<const CPart> parts, const TPredicate& isGood) const
{
    double all = 0, good = 0;
    for (const CPart& part : parts) {
        if (!part.IsLetter)
            continue;
        const int weight = std::min(part.Width(), 3 * part.Height());
        all += weight;
        good += isSimple(part) && isGood(part) ? weight : 0;
    }
    return good / all;
}

double CWordsFinder::rateInBand(const CTextRow& row, std::span<const CPart> parts, const CPart& whole) const
{
    const double share = findShareOfLetters(parts, [&](const CPart& letter) { return isInBand(row, letter); });
    return up(share, 0.3, 0.8) * rateInk(row, parts, whole, row.Height());
}

// There letters stand at many levels, and the row's band says little. But they are printed like the rest of the page.
double CWordsFinder::rateInFormula(const CTextRow& row, std::span<const CPart> parts, const CPart& whole) const
{
    if (text.UsualHeight == 0)
        return 0;
    const double share = findShareOfLetters(parts, [&](const CPart& letter) {
        const double stroke = letter.Stroke() / text.UsualStroke;
        return letter.Height() <= 6 * text.UsualHeight && stroke >= 0.5 && stroke <= 1.6;
    });
    return up(share, 0.6, 0.9) * rateInk(row, parts, whole, text.UsualHeight);
}

// A letter, or some that touch, has few strokes and holes. Blots of a photograph are riddled with holes.
bool CWordsFinder::isSimple(const CPart& letter) const
{
    const double slimness = static_cast<double>(letter.Width()) / letter.Height();
    return letter.VertRuns <= 4.2 * params.Script.Strokes * letter.Width() &&
           letter.HorzRuns <= (2 + 2.2 * slimness) * params.Script.Strokes * letter.Height() &&
           letter.HoleCount <= 4 * (1 + slimness) * params.Script.Strokes;
}

bool CWordsFinder::isInBand(const CTextRow& row, const CPart& letter) const
{
    const int height = row.Height(), top = row.TopOf(letter), base = row.BaseOf(letter);
    const bool standsOnBase = std::abs(base - row.Base) <= params.Script.Tolerance * height + 1;
    const bool hasTail =
        base > row.Base && base <= row.Base + params.Script.LongestTail * height && top >= row.Top - 0.9 * height;
    const bool reachesTop =
        top <= row.Top + params.Script.LowestTop * height && top >= row.Top - params.Script.HighestTop * height;
    return (standsOnBase || hasTail) && reachesTop;
}

Vtl::CArray<CTextWord> FindTextWords(const CTextRows& text, const CTextRowsParams& params)
{
    return CWordsFinder(text, params).Find();
}

}

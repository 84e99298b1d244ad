// Ink is read twice: as rows, and what made no clear words there once more as columns, transposed. Square characters
// that clearly stand in columns are read as these first.

#include "Platform/Document/Src/PageObjects/Words.h"

#include "Platform/Document/Src/PageObjects/Characters.h"
#include "Platform/Document/Src/PageObjects/Dots.h"
#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Document/Src/PageObjects/PrintTones.h"
#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/TextWords.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Rational.h"

#include <bitset>
#include <climits>
#include <optional>
#include <span>

namespace Velmora::PageObjects {

namespace {

// Text as it was read in one direction. What is in no row stands alone in words of no quality.
struct CReading {
    CTextRows Text;
    Vtl::CArray<CTextWord> Words;
    bool IsVertical = false;
    bool IsOfColumns = false; // of square characters, as their gaps tell
    double Slope = 0;         // pixels by which a line falls per pixel along it

    std::span<const CPart> PartsOf(const CTextWord& word) const
    {
        return {Text.Parts.data() + word.FirstPart, static_cast<size_t>(word.PartCount)};
    }
};

class CWordsBuilder {
public:
    CWordsBuilder(const CPage& page, const CComponents& components, const Vtl::CArray<CRule>& rules);
    CFoundWords Build(const CTextures& textures);

private:
    CParts collectInk(const CTextures& textures);
    bool isStrewnWithSpecks(double largestSpeck) const;
    CReading read(CParts parts, bool isVertical, bool isOfColumns = false);
    CParts withoutTaken(CParts parts) const;
    void dropGrain(CReading& reading);
    bool isShaded(const CReading& reading, const CTextWord& word) const;
    int findLeastEvenness(const CReading& reading, const Vtl::CArray<int>& evenness) const;
    void dropScreens(CReading& reading) const;
    bool standsInRows(const CReading& reading, std::span<const CTextWord> words) const;
    void takeColumns(const CReading& reading);
    void takeColumn(const CReading& reading, std::span<const CTextWord> column);
    void takeRest(const CReading& reading);
    bool isLargeDrawing(const CReading& reading, const CTextWord& word) const;
    Vtl::CArray<CTextWord> splitDrawing(const CReading& reading, const CTextWord& word) const;
    Vtl::CPtr<CWordFragment> createFragment(const CReading& reading, const CTextWord& word);

    const CPage& page;
    const CComponents& components;
    const Vtl::CArray<CRule>& rules;
    CComponents specks;                    // too small to be ink
    std::optional<CPrintTones> tones;      // of a gray page
    int leastEvenness = 0;                 // of its print
    std::optional<CCharacters> characters; // only of square scripts
    std::vector<bool> isTaken;             // by vertical text; by part
    std::vector<CSRect> wordsOfLines;      // those that no column may take
    CFoundWords found;
};

}

static bool isClear(const CTextWord& word)
{
    return word.TextQuality >= 512;
}

static bool isMark(const CTextWord& word)
{
    return word.PunctuationQuality >= 512;
}

// Of a line of text: a letter alone may belong to a column. Where letters touch, one part may be a whole word.
static bool hasLettersSideBySide(const CTextWord& word, std::span<const CPart> parts)
{
    return word.LetterCount > 1 || std::ranges::any_of(parts, [](const CPart& part) {
        return part.IsLetter && part.Width() >= 2 * part.Height() && part.HorzRuns >= 3 * part.Height();
    });
}

// Whether a letter stands above another one. In text that runs along rows none does, only the pieces of percent signs
// and fractions overlap.
static bool hasStackedLetters(std::span<const CPart> parts)
{
    const auto isStacked = [](const CPart& a, const CPart& b) {
        const int columns = std::min(a.Right, b.Right) - std::max(a.Left, b.Left);
        const int rows = std::min(a.Bottom, b.Bottom) - std::max(a.Top, b.Top);
        return 2 * columns > std::min(a.Width(), b.Width()) && 4 * rows <= std::min(a.Height(), b.Height());
    };
    const CPart* previous = nullptr;
    for (const CPart& part : parts) {
        if (!part.IsLetter)
            continue;
        if (previous != nullptr && isStacked(*previous, part))
            return true;
        previous = &part;
    }
    return false;
}

// Figures of a table stand one above the other, too, but further apart than letters along a line. Heads and shoulders
// of portraits below each other are words of two letters, and no others.
static bool isColumnOfText(const CReading& reading, std::span<const CTextWord> words)
{
    const CTextRow& column = reading.Text.Rows[words.front().Row];
    int clearLetters = 0, longestWord = 0;
    std::vector<int> gaps, lengths;
    int end = 0;
    for (const CTextWord& word : words) {
        if (isClear(word) && (word.LetterCount >= 2 || reading.IsOfColumns)) {
            clearLetters += word.LetterCount;
            longestWord = std::max(longestWord, word.LetterCount);
        }
        for (const CPart& part : reading.PartsOf(word)) {
            if (!part.IsLetter)
                continue;
            if (!lengths.empty())
                gaps.push_back(part.Left - end);
            lengths.push_back(part.Width());
            end = std::max(end, part.Right);
        }
    }
    const double maxGap = reading.IsOfColumns ? 1 : 0.6; // in letters
    return clearLetters >= 4 && (longestWord >= 3 || reading.IsOfColumns) && column.Width >= 3 * column.Height() &&
           FindMedian(gaps) <= maxGap * FindMedian(lengths);
}

static CSRect getRect(std::span<const CPart> parts)
{
    CSRect rect;
    for (const CPart& part : parts)
        rect |= CSRect(part.Left, part.Top, part.Right, part.Bottom);
    return rect;
}

// On the page, as vertical text is read with its axes swapped.
static CSRect getPlace(const CReading& reading, std::span<const CPart> parts)
{
    const CSRect rect = getRect(parts);
    return reading.IsVertical ? Transpose(rect) : rect;
}

CWordsBuilder::CWordsBuilder(const CPage& page, const CComponents& components, const Vtl::CArray<CRule>& rules)
    : page(page), components(components), rules(rules), isTaken(components.size())
{
    if (page.Gray)
        tones.emplace(page.Gray, page.IsLightInk);
}

CFoundWords CWordsBuilder::Build(const CTextures& textures)
{
    CParts parts = collectInk(textures);
    if (Glossaro::IsHieroglyphicLanguageGroup(page.LanguageGroup)) {
        characters.emplace(std::move(parts), page.Point());
        takeColumns(read(characters->GetThoseInColumns(), /*isVertical*/ true, /*isOfColumns*/ true));
        parts = withoutTaken(characters->GetParts());
    }
    const CReading rows = read(std::move(parts), false);
    CParts unclear;
    for (const CTextWord& word : rows.Words) {
        const auto wordParts = rows.PartsOf(word);
        if (isClear(word) && hasLettersSideBySide(word, wordParts) && word.IsLevel && !hasStackedLetters(wordParts))
            wordsOfLines.push_back(getRect(wordParts));
        else
            unclear.insert(unclear.end(), wordParts.begin(), wordParts.end());
    }
    takeColumns(read(std::move(unclear), true));
    // Beside a turned table all rows seem to be blots, and a short page number would be one, too.
    if (rows.Text.IsMostlyBlots && !found.Vertical.empty())
        takeRest(read(withoutTaken(rows.Text.Parts), false));
    else
        takeRest(rows);
    if (!page.Gray)
        AddSpecksOfPictures(page, specks, textures, found.Horizontal);
    return std::move(found);
}

CParts CWordsBuilder::withoutTaken(CParts parts) const
{
    std::erase_if(parts, [&](const CPart& part) { return isTaken[part.Id]; });
    return parts;
}

// All but specks. Those of a ground are as large as those of a bad copy: with them, words would reach into it.
CParts CWordsBuilder::collectInk(const CTextures& textures)
{
    const double squarePoint = page.Point() * page.Point(), largestSpeck = 0.3 * squarePoint;
    const double leastInk = isStrewnWithSpecks(largestSpeck) ? largestSpeck : std::max(2., 0.06 * squarePoint);
    const auto isInTexture = [&](const CSRect& rect) {
        return std::ranges::any_of(
            textures, [&](const auto& texture) { return texture->GetRegion()->ContainsRect(rect); });
    };
    CParts parts;
    parts.reserve(components.size());
    for (int i = 0; i < components.Size(); ++i) {
        const CRasterComponent& component = *components[i];
        const CSRect& rect = component.GetRect();
        if (component.BlackPixels < leastInk || (component.BlackPixels < largestSpeck && isInTexture(rect))) {
            specks.Add(components[i]);
            continue;
        }
        parts.push_back({.Left = rect.left,
            .Top = rect.top,
            .Right = rect.right,
            .Bottom = rect.bottom,
            .BlackPixels = component.BlackPixels,
            .HorzRuns = component.HorzRuns,
            .VertRuns = component.VertRuns,
            .HoleCount = component.HoleCount,
            .MaxHorzRun = component.MaxHorzRun,
            .MaxVertRun = component.MaxVertRun,
            .Id = i});
    }
    return parts;
}

// All over the page, and more of them than of anything else, as on a bad copy. Dots of drawings keep together.
bool CWordsBuilder::isStrewnWithSpecks(double largestSpeck) const
{
    constexpr int fieldsPerSide = 8;
    std::bitset<fieldsPerSide * fieldsPerSide> fieldsWithSpecks;
    int specksCount = 0;
    for (const CRasterComponent* const component : components) {
        if (component->BlackPixels >= largestSpeck)
            continue;
        const CSRect& rect = component->GetRect();
        const int column = fieldsPerSide * rect.left / page.BlackWhite->GetWidth();
        const int row = fieldsPerSide * rect.top / page.BlackWhite->GetHeight();
        fieldsWithSpecks.set(fieldsPerSide * row + column);
        ++specksCount;
    }
    return 2 * specksCount > components.Size() && 8 * fieldsWithSpecks.count() >= 7 * fieldsWithSpecks.size();
}

// Read as a dash, a tick would draw the number beside the axis into the chart.
static bool isTick(const CPart& part, const Vtl::CArray<CSRect>& rules)
{
    return part.Width() >= 2 * part.Height() && std::ranges::any_of(rules, [&](const CSRect& rule) {
        return part.Left <= rule.right && rule.left <= part.Right && part.Top < rule.bottom && rule.top < part.Bottom;
    });
}

// Of the longer side of a character; 0: there is none.
static int findUsualSize(const CParts& characters, double point)
{
    std::vector<int> sizes;
    for (const CPart& character : characters) {
        if (const int size = std::max(character.Width(), character.Height()); size >= 4 * point)
            sizes.push_back(size);
    }
    return sizes.empty() ? 0 : FindMedian(sizes);
}

// Many upright strokes of about one height without any letter among them are a barcode.
static void dropBarcodes(CReading& reading)
{
    constexpr int minBars = 6;
    for (CTextWord& word : reading.Words) {
        const auto parts = reading.PartsOf(word);
        if (word.PartCount < minBars)
            continue;
        const int height = std::ranges::max(parts, {}, &CPart::Height).Height();
        if (std::ranges::all_of(parts, [&](const CPart& part) {
                return 3 * part.Width() <= part.Height() && 4 * part.Height() >= 3 * height && part.IsSolid();
            }))
            word.TextQuality = CQuality::WorstQuality;
    }
}

CReading CWordsBuilder::read(CParts parts, bool isVertical, bool isOfColumns)
{
    for (CPart& part : parts) {
        part.Row = -1;
        if (isVertical)
            part.Transpose();
    }
    Vtl::CArray<CSRect> rulesAcross;
    for (const CRule& rule : rules) {
        const CSRect& rect = rule.Component->GetRect();
        if (rule.IsVertical != isVertical)
            rulesAcross.push_back(isVertical ? Transpose(rect) : rect);
    }
    const auto isNoTick = [&](const CPart& part) { return !isTick(part, rulesAcross); };
    const auto firstTick = std::ranges::stable_partition(parts, isNoTick).begin();
    const CParts ticks(firstTick, parts.end());
    parts.erase(firstTick, parts.end());

    CReading reading;
    reading.IsVertical = isVertical;
    reading.IsOfColumns = isOfColumns;
    reading.Slope = isVertical ? -page.Slope : page.Slope;
    CTextRowsParams params{page.Point(), reading.Slope, GetScript(page.LanguageGroup), isVertical};
    if (isOfColumns) { // a stop leaves most of its square white
        params.Script.WidestLetterGap = 1.9;
        params.LargestStop = 2 * findUsualSize(parts, page.Point()) / 5;
    }
    reading.Text = FindTextRows(std::move(parts), params);
    reading.Text.Parts.AppendArray(ticks);
    reading.Words = FindTextWords(reading.Text, params);
    dropBarcodes(reading);
    dropGrain(reading);
    dropScreens(reading);
    return reading;
}

// The grain of a photograph may have the shape of letters.
void CWordsBuilder::dropGrain(CReading& reading)
{
    if (!tones)
        return;
    Vtl::CArray<int> evenness; // by word
    for (const CTextWord& word : reading.Words)
        evenness.push_back(isClear(word) ? tones->MeasureEvenness(getPlace(reading, reading.PartsOf(word))) : 0);
    if (!reading.IsVertical || reading.IsOfColumns) // else it is what these have left
        leastEvenness = findLeastEvenness(reading, evenness);
    for (int i = 0; i < evenness.Size(); ++i) {
        CTextWord& word = reading.Words[i];
        if (isClear(word) && (evenness[i] < leastEvenness || isShaded(reading, word)))
            word.TextQuality = CQuality::WorstQuality;
    }
}

// Things side by side on a photograph look like large letters.
bool CWordsBuilder::isShaded(const CReading& reading, const CTextWord& word) const
{
    const double largeLetter = 20 * page.Point();
    const auto isUneven = [&](const CPart& part) {
        return part.Height() >= largeLetter && 8 * part.Stroke() >= part.Height() &&
               !tones->HasEvenInk(getPlace(reading, {&part, 1}));
    };
    return 2 * std::ranges::count_if(reading.PartsOf(word), isUneven) >= word.LetterCount;
}

// On a blurred page no word is as even as sharp print. Long words tell, as grain hardly ever makes any; what shows in
// dark grounds may be the white within letters that touch.
int CWordsBuilder::findLeastEvenness(const CReading& reading, const Vtl::CArray<int>& evenness) const
{
    constexpr int ofSharpPrint = 375, minLetters = 4, minWords = 10;
    std::vector<int> ofLongWords;
    for (int i = 0; i < evenness.Size(); ++i) {
        if (isClear(reading.Words[i]) && reading.Words[i].LetterCount >= minLetters)
            ofLongWords.push_back(evenness[i]);
    }
    return page.IsLightInk || ofLongWords.size() < minWords ? ofSharpPrint
                                                            : std::min(ofSharpPrint, FindMedian(ofLongWords) / 2);
}

void CWordsBuilder::dropScreens(CReading& reading) const
{
    std::vector<CSPoint> middles;
    middles.reserve(reading.Text.Parts.size());
    for (const CPart& part : reading.Text.Parts)
        middles.emplace_back((part.Left + part.Right) / 2, (part.Top + part.Bottom) / 2);
    const CScreen screen(std::move(middles), page.Point());
    for (CTextWord& word : reading.Words)
        if (isClear(word) && screen.IsAround(getRect(reading.PartsOf(word))))
            word.TextQuality = CQuality::WorstQuality;
}

// Letters and signs in a column of a table are each level with the words of a row. So are the signs of formulas that
// stand below each other in successive lines.
bool CWordsBuilder::standsInRows(const CReading& reading, std::span<const CTextWord> words) const
{
    constexpr int maxSpaceInLetters = 40; // from the names of the rows to their figures
    int letters = 0, lettersInRows = 0;
    for (const CTextWord& textWord : words) {
        for (const CPart& part : reading.PartsOf(textWord)) {
            if (!part.IsLetter)
                continue;
            const CSRect letter = Transpose(getRect({&part, 1}));
            const int reach = maxSpaceInLetters * letter.Height(), tolerance = letter.Height() / 8 + 1;
            ++letters;
            lettersInRows += std::ranges::any_of(wordsOfLines, [&](const CSRect& word) {
                return std::abs(word.bottom - letter.bottom) <= tolerance && word.left <= letter.right + reach &&
                       letter.left <= word.right + reach;
            });
        }
    }
    return 4 * lettersInRows >= 3 * letters;
}

static CSRect getRowRect(const CReading& reading, std::span<const CTextWord> words)
{
    CSRect rect;
    for (const CTextWord& word : words)
        rect |= getRect(reading.PartsOf(word));
    return rect;
}

// One or a few characters that go on from the column before them, which lies below, as all are transposed. Those of a
// caption have others close beside them.
static bool isEndOfParagraph(
    const CSRect& text, const Vtl::CArray<CSRect>& columns, const Vtl::CArray<CSRect>& otherTexts)
{
    const auto isBeside = [&](const CSRect& other, double maxGap) {
        return std::max(other.top - text.bottom, text.top - other.bottom) <= maxGap && other.left < text.right &&
               text.left < other.right;
    };
    const auto goesOn = [&](const CSRect& column) {
        const int size = column.Height();
        return 5 * text.Height() >= 2 * size && 4 * text.Height() <= 5 * size && column.top >= text.bottom &&
               isBeside(column, 1.5 * size) && text.left >= column.left - 2 * size;
    };
    return std::ranges::any_of(columns, goesOn) && std::ranges::none_of(otherTexts, [&](const CSRect& other) {
        return other != text && isBeside(other, text.Height() / 3.);
    });
}

// Rows of the reading are columns of the page.
void CWordsBuilder::takeColumns(const CReading& reading)
{
    const auto& words = reading.Words;
    Vtl::CArray<std::span<const CTextWord>> others;
    Vtl::CArray<CSRect> columns;
    for (auto first = words.begin(); first != words.end() && first->Row >= 0;) {
        const auto last =
            std::find_if(first, words.end(), [&](const CTextWord& word) { return word.Row != first->Row; });
        const std::span column(first, last);
        if (isColumnOfText(reading, column) && !standsInRows(reading, column)) {
            takeColumn(reading, column);
            columns.Add(getRowRect(reading, column));
        } else {
            others.Add(column);
        }
        first = last;
    }
    if (!reading.IsOfColumns)
        return;
    Vtl::CArray<CSRect> rects;
    for (const auto& column : others)
        rects.Add(getRowRect(reading, column));
    for (int i = 0; i < others.Size(); ++i) {
        if (isEndOfParagraph(rects[i], columns, rects))
            takeColumn(reading, others[i]);
    }
}

void CWordsBuilder::takeColumn(const CReading& reading, std::span<const CTextWord> column)
{
    for (const CTextWord& word : column) {
        // A few characters between two stops may be hard to read, but where all is columns they belong to theirs.
        if (!reading.IsOfColumns && !isClear(word) && !isMark(word))
            continue;
        found.Vertical.push_back(createFragment(reading, word));
        for (const CPart& part : reading.PartsOf(word))
            isTaken[part.Id] = true;
    }
}

void CWordsBuilder::takeRest(const CReading& reading)
{
    found.Horizontal.reserve(reading.Words.size());
    const auto take = [&](const CTextWord& word) {
        if (const Vtl::CPtr<CWordFragment> fragment = createFragment(reading, word))
            found.Horizontal.push_back(fragment);
    };
    for (const CTextWord& word : reading.Words) {
        if (isLargeDrawing(reading, word))
            std::ranges::for_each(splitDrawing(reading, word), take);
        else
            take(word);
    }
}

// No word, and of several parts. Diagrams have less ink, and keep together.
bool CWordsBuilder::isLargeDrawing(const CReading& reading, const CTextWord& word) const
{
    constexpr int minHeight = 48; // points
    if (word.PartCount == 1 || std::max(word.TextQuality, word.PunctuationQuality) > CQuality::WorstQuality)
        return false;
    const auto parts = reading.PartsOf(word);
    const CSRect rect = getRect(parts);
    long long ink = 0;
    for (const CPart& part : parts)
        ink += part.BlackPixels;
    return rect.Height() >= minHeight * page.Point() && 10 * ink >= rect.Width() * rect.Height();
}

// Photographs side by side may stand in one row, and what is drawn in them is as far apart as large letters would be.
// The white between them parts them.
Vtl::CArray<CTextWord> CWordsBuilder::splitDrawing(const CReading& reading, const CTextWord& word) const
{
    const double minGap = 2 * page.Point();
    const auto parts = reading.PartsOf(word);
    Vtl::CArray<CTextWord> drawings;
    int right = INT_MIN;
    for (int i = 0; i < word.PartCount; ++i) {
        if (drawings.empty() || parts[i].Left - right >= minGap) {
            drawings.push_back(word);
            drawings.back().FirstPart += i;
            drawings.back().PartCount = 0;
        }
        ++drawings.back().PartCount;
        right = std::max(right, parts[i].Right);
    }
    return drawings;
}

// Of the parts that no column has taken; null: none left.
Vtl::CPtr<CWordFragment> CWordsBuilder::createFragment(const CReading& reading, const CTextWord& word)
{
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    info->Components.reserve(word.PartCount);
    CSRect rect;
    for (const CPart& part : reading.PartsOf(word)) {
        if (isTaken[part.Id])
            continue;
        for (int id = part.Id; id >= 0; id = characters ? characters->GetNextPiece(id) : -1) {
            info->Add(components[id]);
            rect |= components[id]->GetRect();
        }
    }
    if (info->Components.empty())
        return nullptr;

    const Vtl::CPtr<CWordFragment> fragment(new CWordFragment(rect));
    fragment->IsInverted = info->Components[0]->IsInverted;
    fragment->IsVertical = reading.IsVertical;
    fragment->TextQuality = word.TextQuality;
    fragment->PunctuationQuality = word.PunctuationQuality;
    fragment->RasterInfo = info;
    if (isClear(word)) {
        const CSRect place = ReadingRect(*fragment);
        const int fall = Vtl::Round(reading.Slope * ((place.left + place.right) / 2));
        const auto [bandStart, bandEnd] = reading.Text.Rows[word.Row].GetBand(fall);
        const CSInterval kernel(std::max<int>(place.top, bandStart), std::min<int>(place.bottom, bandEnd));
        fragment->KernelStart = kernel.IsEmpty() ? place.top : kernel.start;
        fragment->KernelEnd = kernel.IsEmpty() ? place.bottom : kernel.end;
    }
    return fragment;
}

CFoundWords FindWords(
    const CPage& page, const CComponents& components, const Vtl::CArray<CRule>& rules, const CTextures& textures)
{
    CFoundWords found = CWordsBuilder(page, components, rules).Build(textures);
    JoinDots(page, found.Horizontal);
    return found;
}

}

/*
 * Checks how words are found among the connected parts of a page, without drawing a page: a writer
 * makes a box with plausible ink counts for each letter and remembers which letter it stands for.
 * A test writes text, may slant or turn all that was written so far, and has the boxes grouped
 * into words. These are printed as a string in which brackets show what wasn't taken for text, and
 * compared with the expected one. The later tests do the same with tables, photographs, grain and
 * square characters.
 */
#include "Platform/Document/Src/PageObjects/Words.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

#include <gtest/gtest.h>
#include <random>
#include <set>
#include <unordered_map>

using namespace Velmora;
using namespace Velmora::PageObjects;

namespace {

// Pixels in both directions. It's also what turning mirrors coordinates at, and the size of the
// gray images, which must cover the same page as the boxes.
constexpr int pageSize = 1000;
// Such pieces go into the search like others, but printing leaves them out, so a letter of several
// pieces shows up once.
constexpr char silent = 0; // a piece of a letter that isn't printed

// Writes text with boxes in place of letters: small ones are 10 pixels high, high ones 14, tails reach 4 below the base
// line. At 144 dpi this is print of 10 points.
class CBoxWriter {
public:
    // The base is the first row below a letter without a tail. With the default spacing, letters
    // are 2 pixels apart and words 2 + 6 + 2 = 10.
    void Write(const std::string& text, int x, int base, int letterSpace = 2);
    // As a typewriter does: each letter in the middle of a cell 13 pixels wide.
    void Type(const std::string& text, int x, int base);
    // Square characters of two pieces, 18 pixels wide and high, and commas and stops in a corner of their cells.
    void WriteSquares(const std::string& text, int x, int y, bool isColumn);
    // Thin lines that belong together, so many in each row and in each column.
    void Draw(const CSRect& rect, int linesInRow, int linesInColumn);
    // Pixels by which the line falls per pixel to the right.
    void Slant(double slope);
    void Turn(bool isClockwise);

    // The slope is just what the search is told; the boxes themselves fall only after a call of
    // Slant. Without a gray image the search has the boxes alone to go by.
    CFoundWords Find(int languageGroup = 0, double slope = 0, const Vtl::CPtr<Image::IImage>& gray = nullptr) const;
    // Words by their places from left to right (vertical ones from top to bottom), marks in (), drawings in [].
    std::string Print(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words) const;

private:
    void add(char letter, int left, int top, int right, int bottom);
    template<class TMove>
    void move(const TMove& newRect);

    // In the order of writing. The list holds the boxes whose addresses are the keys of the map
    // below, so those stay valid as long as the writer lives.
    CComponents components;
    std::unordered_map<const CRasterComponent*, char> letters;
};

}

void CBoxWriter::Write(const std::string& text, int x, int base, int letterSpace)
{
    const std::string high = "bdfhktABCDEFGHKLMNOPRSTUVWXYZ0123456789", tailed = "gpqyQ";
    for (const char letter : text) {
        int width = 10;
        if (letter == ' ') {
            width = 6;
        } else if (letter == '_') { // a thin space
            // Between two letters this makes a gap of 2 + 1 + 2 = 5 pixels, half of that between
            // words.
            width = 1;
        } else if (letter == '1') { // as wide as other figures, with white on both sides
            // With the 3 pixels of white on each side, a 1 is 5 pixels from a wider figure and 8
            // from another 1, which is not far from the 10 between words.
            add(letter, x + 3, base - 14, x + 7, base);
        } else if (letter == 'i') {
            width = 2;
            add(letter, x, base - 10, x + 2, base);
            // The dot is a part of its own, as in print, and has to be joined to the stem by the
            // search.
            add(silent, x, base - 14, x + 2, base - 12);
        } else if (letter == 'l' || letter == 'I') {
            width = 2;
            add(letter, x, base - 14, x + 2, base);
        } else if (letter == '.') {
            width = 2;
            add(letter, x, base - 2, x + 2, base);
        } else if (letter == '`') { // a speck
            add(letter, x, base - 1, x + 1, base);
        } else if (letter == ',') {
            width = 2;
            add(letter, x, base - 2, x + 2, base + 4);
        } else if (letter == '-') {
            width = 6;
            add(letter, x, base - 6, x + 6, base - 4);
        } else if (letter == '~') { // a low joined letter
            width = 20;
            add(letter, x, base - 6, x + 20, base);
        } else if (letter == '$') { // stands out of the line above and below
            add(letter, x, base - 17, x + 10, base + 3);
        } else if (letter == '%') {
            width = 14;
            // The boxes of the three pieces overlap by 2 pixels in each row of the sign, though
            // the pieces are separate. The first one alone carries the letter.
            add(letter, x, base - 14, x + 6, base - 7);
            add(silent, x + 4, base - 14, x + 10, base);
            add(silent, x + 8, base - 7, x + 14, base);
        } else if (letter == '!') { // a slim blot, as high as that
            width = 6;
            add(letter, x, base - 17, x + 6, base + 3);
        } else if (letter == '|') { // a bit of a worn rule
            width = 3;
            add(letter, x, base - 14, x + 3, base);
        } else if (letter == '+') { // a sign lower than small letters
            width = 7;
            add(letter, x, base - 7, x + 7, base);
        } else if (letter == '^') { // a bar of a small chart
            width = 6;
            add(letter, x, base - 40, x + 6, base);
        } else if (letter == '*') { // bullet
            width = 6;
            add(letter, x, base - 8, x + 6, base - 2);
        } else if (letter == '@') { // bullet nearly as high as small letters
            add(letter, x, base - 9, x + 9, base);
        } else {
            // A tail doesn't make a letter higher: p reaches from 10 above the base line to 4
            // below it, and b from 14 above down to the line.
            const int above = high.find(letter) != std::string::npos ? 14 : 10;
            add(letter, x, base - above, x + 10, base + (tailed.find(letter) != std::string::npos ? 4 : 0));
        }
        x += width + letterSpace;
    }
}

void CBoxWriter::Type(const std::string& text, int x, int base)
{
    const std::string slim = "ilI.,";
    for (const char letter : text) {
        // Wide letters are 3 pixels apart, a wide and a slim one 7, and a space between wide ones
        // leaves 16. A space adds no box; its cell just stays empty.
        Write({letter}, slim.find(letter) != std::string::npos ? x + 5 : x + 1, base);
        x += 13;
    }
}

void CBoxWriter::WriteSquares(const std::string& text, int x, int y, bool isColumn)
{
    for (const char letter : text) {
        if (letter == ',') {
            // In a row the comma hangs in the lower left of its cell, in a column in the upper
            // right, so its place depends on the direction of writing.
            const int left = isColumn ? x + 12 : x + 2, top = isColumn ? y + 2 : y + 12;
            add(letter, left, top, left + 4, top + 6);
        } else if (letter == '.') {
            const int left = isColumn ? x + 12 : x, top = isColumn ? y : y + 12;
            add(letter, left, top, left + 6, top + 6);
        } else {
            const int size = std::isupper(letter) ? 15 : 18; // as of kana among others
            // The left piece is 8 pixels wide, and the right one begins 2 pixels after it. Cells
            // follow each other every 21 pixels, which leaves 3 between full characters.
            add(letter, x, y, x + 8, y + size);
            add(silent, x + 10, y, x + size, y + size);
        }
        (isColumn ? y : x) += 21;
    }
}

// Strokes are 2 pixels thick.
void CBoxWriter::add(char letter, int left, int top, int right, int bottom)
{
    const Vtl::CPtr<CRasterComponent> box(new CRasterComponent);
    box->SetRect(CSRect(left, top, right, bottom));
    const int width = right - left, height = bottom - top;
    const bool isDisc = letter == '@', isWorn = letter == '|', isRough = letter == '!' || letter == '+' || isWorn;
    // Wider boxes are rings with white inside; slim strokes, dots and dashes are solid. The
    // minimum height keeps the inner part, 4 pixels less each way, from becoming negative.
    const bool isHollow = !isDisc && width > 6 && height >= 6;
    // A ring of 10 by 10 has 100 - 6 * 6 = 64 black pixels. A disc fills about four fifths of its
    // box, and rough signs half of it.
    box->BlackPixels = isDisc    ? width * height * 4 / 5
                       : isRough ? width * height / 2
                                 : width * height - (isHollow ? (width - 4) * (height - 4) : 0);
    // In a ring the two rows at the top and the two at the bottom have one run each and the others
    // two: 10 rows give 2 * 10 - 4 = 16. Columns are counted alike. A worn rule is broken up, so
    // each of its columns has three runs.
    box->HorzRuns = isHollow ? 2 * height - 4 : height;
    box->VertRuns = isHollow ? 2 * width - 4 : isWorn ? 3 * width : width;
    components.push_back(box);
    letters[box] = letter;
}

void CBoxWriter::Draw(const CSRect& rect, int linesInRow, int linesInColumn)
{
    const Vtl::CPtr<CRasterComponent> lines(new CRasterComponent);
    lines->SetRect(rect);
    // Each row crosses the given number of strokes, and so does each column. A frame has 2 and 2;
    // two brackets joined by an underline have 2 in a row but 1 in a column.
    lines->HorzRuns = linesInRow * rect.Height();
    lines->VertRuns = linesInColumn * rect.Width();
    lines->BlackPixels = 2 * (lines->HorzRuns + lines->VertRuns);
    components.push_back(lines);
    letters[lines] = '#';
}

template<class TMove>
void CBoxWriter::move(const TMove& newRect)
{
    // Boxes are changed in place instead of being replaced, because the map finds letters by the
    // address of their box.
    for (const auto& component : components)
        const_cast<CRasterComponent&>(*component).SetRect(newRect(component->GetRect()));
}

void CBoxWriter::Slant(double slope)
{
    move([&](const CSRect& rect) {
        // Each box is shifted as a whole by the fall at its middle and stays upright. With a slope
        // of 0.03, a box from 100 to 110 goes down by 3.15, rounded to 3 pixels.
        const int fall = static_cast<int>(std::lround(slope * (rect.left + rect.right) / 2));
        return CSRect(rect.left, rect.top + fall, rect.right, rect.bottom + fall);
    });
}

void CBoxWriter::Turn(bool isClockwise)
{
    move([&](const CSRect& rect) {
        // A letter at 100 to 110 whose rows are 90 to 100 gets the columns 900 to 910 when turned
        // clockwise and 90 to 100 the other way. The base line is thus at the left of clockwise
        // text and at the right of the other.
        return isClockwise ? CSRect(pageSize - rect.bottom, rect.left, pageSize - rect.top, rect.right)
                           : CSRect(rect.top, pageSize - rect.right, rect.bottom, pageSize - rect.left);
    });
    for (const auto& component : components) {
        CRasterComponent& turned = const_cast<CRasterComponent&>(*component);
        // Rows have become columns, so the counts of runs must change places too, or the ink would
        // no longer fit the box.
        std::swap(turned.HorzRuns, turned.VertRuns);
    }
}

CFoundWords CBoxWriter::Find(int languageGroup, double slope, const Vtl::CPtr<Image::IImage>& gray) const
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    // Nothing is drawn on the image: all that is known of the print comes from the boxes. The page
    // has 144 dpi, so 2 pixels are a point.
    return FindWords({services->CreateBWImage(pageSize, pageSize, 144), gray, languageGroup, slope}, components);
}

std::string CBoxWriter::Print(const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words) const
{
    auto sorted = words;
    // The left side comes first for horizontal words, so words of several lines get mixed. Tests
    // with more than one line therefore print a line or a word at a time, or have lines for which
    // the order makes no difference.
    std::ranges::stable_sort(sorted, {}, [](const auto& word) {
        const CSRect& rect = word->GetRect();
        return word->IsVertical ? std::pair(rect.top, rect.left) : std::pair(rect.left, rect.top);
    });
    std::string text;
    for (const auto& word : sorted) {
        std::string letters;
        // Letters come out in the order the word has them, so a wrong order within a word shows as
        // well. The lookup throws if the search returns a part that wasn't written here.
        for (const auto& component : word->RasterInfo->Components)
            if (const char letter = this->letters.at(component); letter != silent)
                letters += letter;
        // 512 is the threshold for both qualities. Text wins over punctuation: a word that reaches
        // it as text gets no brackets, whatever its other quality is.
        if (word->TextQuality < 512)
            letters = word->PunctuationQuality >= 512 ? '(' + letters + ')' : '[' + letters + ']';
        text += (text.empty() ? "" : " ") + letters;
    }
    return text;
}

TEST(Words, Find)
{
    // Several cases put the same shape into different surroundings: a lone stroke is a letter in a
    // sentence but a drawing on an empty page. A run of spaces, 8 pixels each, sets a last sign
    // far apart from its line, as in a column of a table.
    const struct {
        const char* what;
        const char* text;
        const char* words;
    } cases[] = {
        {"wide gaps part words", "some words on a line", "some words on a line"},
        {"a 1 stands away from other figures", "in 1999 and 2014", "in 1999 and 2014"},
        {"small letters among many figures", "1999 2004 or 2014 2020", "1999 2004 or 2014 2020"},
        {"spaced letters", "s_p_a_c_e_d t_e_x_t", "spaced text"},
        {"a bullet is a mark", "* first point", "(*) first point"},
        {"also one that could be a letter by its height", "@ first point", "(@) first point"},
        {"so is a dash between words", "words - and more", "words (-) and more"},
        {"points, commas and accents belong to words", "so, this is it.", "so, this is it."},
        {"so do all dots of an ellipsis", "and so on...", "and so on..."},
        {"I is one stroke, but a letter", "where I have been", "where I have been"},
        {"a lone dollar sign is one, too", "sums are given in dollars          $", "sums are given in dollars $"},
        {"a slim blot is none", "sums are given in dollars          !", "sums are given in dollars [!]"},
        {"nor is a bit of a worn rule", "sums are given in dollars          |", "sums are given in dollars [|]"},
        {"bars alone are no letters", "I", "[I]"},
        {"nor are those of a barcode", "IIIIIIII", "[IIIIIIII]"},
        {"but these are all equally high", "IIII,III", "IIII,III"},
        {"a dot alone is noise", ".", "[.]"},
        {"a dash in an empty cell may have a note", "sums are given in dollars          -*",
            "sums are given in dollars (-*)"},
    };
    for (const auto& [what, text, words] : cases) {
        SCOPED_TRACE(what);
        CBoxWriter page;
        page.Write(text, 100, 100);
        EXPECT_EQ(page.Print(page.Find().Horizontal), words);
    }
}

// The white beside slim letters is nearly as wide as a space.
TEST(Words, TypewrittenText)
{
    const std::string lines[] = {
        "ALL OFFICES WILL FILE THIS", "MINISTRIES AND CITIES WILL PAY", "TILL THEN IT IS A TRIAL"};
    CBoxWriter page;
    for (int i = 0; i < 3; ++i)
        page.Type(lines[i], 100, 100 + 40 * i);
    const auto words = page.Find().Horizontal;
    for (int i = 0; i < 3; ++i) {
        Vtl::CArray<Vtl::CPtr<CWordFragment>> line;
        std::ranges::copy_if(words, std::back_inserter(line), [&](const auto& word) {
            const CSRect& rect = word->GetRect();
            // Row 95 of the first line, and the one 40 or 80 lower in the others, runs through the
            // capitals, which reach from 86 to 100. So each word is picked for exactly one line.
            return rect.top < 95 + 40 * i && 95 + 40 * i < rect.bottom;
        });
        EXPECT_EQ(page.Print(line), lines[i]);
    }
}

TEST(Words, LinesOfDrawings)
{
    const struct {
        const char* what;
        // The word PASS ends at 190 and the next one begins at 216, so a right side at 210
        // encloses two words and no more. From 80 to 108 the lines keep clear of the letters above
        // and below.
        CSRect lines;
        int linesInRow, linesInColumn;
        const char* words;
    } cases[] = {
        {"a frame around letters is none", {90, 80, 210, 108}, 2, 2, "[#] LOW PASS of the second order"},
        {"brackets may touch an underline", {90, 80, 210, 108}, 2, 1, "#LOWPASS of the second order"},
        {"a piece of a dashed curve is no word", {600, 82, 630, 96}, 1, 1, "LOW PASS of the second order [#]"},
    };
    for (const auto& [what, lines, linesInRow, linesInColumn, words] : cases) {
        SCOPED_TRACE(what);
        CBoxWriter page;
        page.Write("LOW PASS   of the second order", 100, 100);
        page.Draw(lines, linesInRow, linesInColumn);
        EXPECT_EQ(page.Print(page.Find().Horizontal), words);
    }
}

TEST(Words, PhotographsSideBySideAreApart)
{
    CBoxWriter page;
    // The gaps are 15 pixels, little beside a height of 100. Measured by their height, the
    // pictures would be as close as the letters of one word.
    for (const int left : {100, 215, 330})
        page.Draw({left, 100, left + 100, 200}, 12, 12);
    EXPECT_EQ(page.Print(page.Find().Horizontal), "[#] [#] [#]");
}

// The small letters of a word stand between these rows; the base line is at 100.
TEST(Words, Kernel)
{
    // Small letters set the upper row even for a word of capitals in the same line, as with USA.
    // With tails alone nothing shows where the base line is, so the rows end at 104.
    const struct {
        const char* what;
        const char* text;
        int start, end;
    } cases[] = {
        {"small letters, high ones and tails", "the happy dog", 90, 100},
        {"capitals", "HEADING", 86, 100},
        {"small letters beside many capitals", "USA and UK", 90, 100},
        {"as many tails as none", "pn", 90, 100},
        {"nothing but tails", "gyp", 90, 104},
    };
    for (const auto& [what, text, start, end] : cases) {
        SCOPED_TRACE(what);
        CBoxWriter page;
        page.Write(text, 100, 100);
        const CFoundWords words = page.Find();
        ASSERT_FALSE(words.Horizontal.empty());
        for (const auto& word : words.Horizontal) {
            const CSRect& rect = word->GetRect();
            // The rows of the line are cut to the box of the word, as a word may be lower than
            // they are.
            EXPECT_EQ(word->KernelStart, std::max<int>(start, rect.top));
            EXPECT_EQ(word->KernelEnd, std::min<int>(end, rect.bottom));
        }
    }
}

TEST(Words, StopsAndCommasAreNoAccentsOfTheLineBelow)
{
    for (const char* text : {"5.2 ABCD", "5,2 ABCD"}) {
        SCOPED_TRACE(text);
        CBoxWriter page;
        page.Write(text, 10, 100);
        // One pixel to the right puts the 3 of this line right below the stop or comma, which
        // begins at 22. The comma ends at 104 and the figures start at 109, near enough for an
        // accent.
        page.Write("53 EFGH", 11, 123);
        const CFoundWords words = page.Find();
        EXPECT_EQ(words.Horizontal.Size(), 4);
        for (const auto& word : words.Horizontal) {
            const int top = word->GetRect().top;
            // These are the tops of the figures and capitals of both lines. A word that had taken
            // the stop for an accent would begin at 98.
            EXPECT_TRUE(top == 86 || top == 109) << word->GetRect();
        }
    }
}

TEST(Words, JoinedScriptsHaveWordsOfLowLetters)
{
    CBoxWriter page;
    page.Write("ABCD ~~ EFGH", 10, 100);
    // Two boxes of 20 by 6 pixels are a word where letters are joined, and a drawing in Latin
    // text, whose small letters are 10 high.
    EXPECT_EQ(page.Print(page.Find(Glossaro::LG_Arabic).Horizontal), "ABCD ~~ EFGH");
    EXPECT_EQ(page.Print(page.Find(Glossaro::LG_Latin).Horizontal), "ABCD [~~] EFGH");
}

TEST(Words, LineThatFalls)
{
    CBoxWriter page;
    page.Write("this line ends a good deal lower than it begins by more than a letter", 100, 100);
    // Has to be taken before the page is slanted, as that moves the boxes for good.
    const std::string level = page.Print(page.Find().Horizontal);
    page.Slant(0.03);
    const CFoundWords words = page.Find(0, 0.03);
    EXPECT_EQ(page.Print(words.Horizontal), level);
    for (const auto& word : words.Horizontal) {
        const double middle = (word->GetRect().left + word->GetRect().right) / 2.;
        // The line falls from 3 pixels at its first letter to 24 at its last, more than a capital
        // is high. Each word must end where the base line is at its own middle, whether or not it
        // has tails.
        EXPECT_NEAR(word->KernelEnd, 100 + 0.03 * middle, 1);
    }
}

TEST(Words, TurnedText)
{
    const struct {
        const char* text;
        int letterSpace;
    } cases[] = {{"some words, they stand on end", 2}, {"widely set", 4}};
    for (const auto& [line, letterSpace] : cases) {
        for (const bool isClockwise : {true, false}) {
            SCOPED_TRACE(std::string(line) + (isClockwise ? ", clockwise" : ""));
            CBoxWriter page;
            std::string text = line;
            page.Write(text, 100, 100, letterSpace);
            page.Turn(isClockwise);
            const CFoundWords words = page.Find();
            EXPECT_EQ(page.Print(words.Horizontal), "");
            // Text turned the other way runs from bottom to top, but printing goes from top to
            // bottom, so both words and letters come out backwards.
            if (!isClockwise)
                std::ranges::reverse(text);
            EXPECT_EQ(page.Print(words.Vertical), text);
            for (const auto& word : words.Vertical) {
                // Rows have become columns here: the small letters lie between the base line and
                // 10 pixels beside it, on the side to which the turn has brought their tops.
                EXPECT_EQ(word->KernelStart, isClockwise ? pageSize - 100 : 90);
                EXPECT_EQ(word->KernelEnd, isClockwise ? pageSize - 90 : 100);
            }
        }
    }
}

// Read as rows, a turned table is nothing but blots, and so would be the page number.
TEST(Words, PageNumberBesideTurnedText)
{
    CBoxWriter page;
    for (int line = 0; line < 10; ++line)
        page.Write("no~non~ no~non~ no~non~", 200, 200 + 60 * line);
    page.Turn(true);
    EXPECT_EQ(page.Find().Horizontal.size(), 0);
    // Written after the turn, so it stands upright. The turned lines begin at column 260 or later
    // and leave this corner empty.
    page.Write("22", 100, 100);
    EXPECT_EQ(page.Print(page.Find().Horizontal), "22");
}

TEST(Words, FiguresOfATableAreNoColumnsOfText)
{
    CBoxWriter page;
    for (int row = 0; row < 10; ++row)
        page.Write("7    8    9", 100, 100 + 24 * row);
    const CFoundWords words = page.Find();
    EXPECT_EQ(words.Horizontal.Size(), 30);
    EXPECT_TRUE(words.Vertical.empty());
}

// Each is one part, as a letter is.
TEST(Words, WordsWhoseLettersTouchAreNoColumnOfText)
{
    CBoxWriter page;
    // Twelve boxes of 42 by 14 pixels with 6 between them, closely stacked and equally wide like
    // the letters of a column.
    for (int top = 100; top < 340; top += 20)
        page.Draw({100, top, 142, top + 14}, 4, 2);
    const CFoundWords found = page.Find();
    EXPECT_TRUE(found.Vertical.empty());
    EXPECT_EQ(page.Print(found.Horizontal), "# # # # # # # # # # # #");
}

// In bold print both digits of a figure touch, and look like a letter that lies on its side.
TEST(Words, FiguresFarFromTheNamesOfTheirRowsAreNoColumnOfText)
{
    CBoxWriter page;
    for (int row = 0; row < 6; ++row) {
        page.Write("score", 100, 100 + 18 * row);
        // The figure is 4 pixels from the next one below and 282 from the name of its row. At 18
        // by 14 pixels it has about the measures of a turned letter.
        page.Draw({440, 86 + 18 * row, 458, 100 + 18 * row}, 3, 2);
    }
    const CFoundWords words = page.Find();
    EXPECT_TRUE(words.Vertical.empty());
    EXPECT_EQ(words.Horizontal.Size(), 12);
}

TEST(Words, SignsInSuccessiveLinesAreNoColumnOfText)
{
    for (const std::string text : {"where A even", "profit 21%", "score      D"}) {
        SCOPED_TRACE(text);
        CBoxWriter page;
        for (int row = 0; row < 5; ++row)
            page.Write(text, 100, 100 + 18 * row);
        const CFoundWords words = page.Find();
        EXPECT_TRUE(words.Vertical.empty());
        // Rows are alike, so it doesn't matter which one comes first. What counts is that its
        // first word is still whole and not cut up by a column.
        EXPECT_EQ(page.Print({words.Horizontal[0]}), text.substr(0, text.find(' ')));
    }
}

TEST(Words, SignsThatMarkCellsOfATable)
{
    for (const int size : {1, 3}) {
        SCOPED_TRACE(size);
        CBoxWriter page;
        for (int line = 0; line < 4; ++line)
            page.Write("there is some text above the table", 100, 20 + 20 * line);
        // One sign, or nine in three rows and three columns. The same shape is no text when it
        // stands alone but is text when it repeats in a grid.
        for (int i = 0; i < size * size; ++i)
            page.Write("+", 100 + 150 * (i % size), 200 + 60 * (i / size));
        // The four lines of text end at row 80, so whatever begins below 100 is a sign.
        const auto isSign = [](const auto& word) { return word->GetRect().top > 100 && word->TextQuality >= 512; };
        EXPECT_EQ(std::ranges::count_if(page.Find().Horizontal, isSign), size == 1 ? 0 : 9);
    }
}

// One bar, two or five: all look enough like text to belong into a cell.
TEST(Words, BarsInCellsOfATable)
{
    CBoxWriter page;
    for (int line = 0; line < 4; ++line)
        page.Write("there is some text above the table", 100, 20 + 20 * line);
    const std::string charts[] = {"^", "^^", "^^^^^"};
    for (int i = 0; i < 3; ++i)
        page.Write(charts[i], 100, 200 + 80 * i);
    const auto isChart = [](const auto& word) { return word->GetRect().top > 100 && word->TextQuality >= 700; };
    // Exactly three means that bars 2 pixels apart were joined to one word per chart. The limit of
    // 700 asks for more than just passing as text.
    EXPECT_EQ(std::ranges::count_if(page.Find().Horizontal, isChart), 3);
}

// Much ink that stands alone is that of a photograph, unless it's all equally high as the figures of a table.
TEST(Words, BlotsOfAPhotographAreNoLetters)
{
    const auto countWords = [](const std::string& ink) {
        CBoxWriter page;
        page.Write("below the photograph is a line of text", 100, 900);
        // Ten in a row and six rows, 80 pixels apart both ways, so none has a neighbour to form a
        // word with. The first ink has heights of 10, 14 and 20 pixels in turn, the second 14
        // throughout.
        for (int i = 0; i < 60; ++i)
            page.Write({ink[i % ink.size()]}, 100 + 80 * (i % 10), 100 + 80 * (i / 10));
        return std::ranges::count_if(page.Find().Horizontal, [](const auto& word) { return word->TextQuality >= 512; });
    };
    // The 8 are the words of the line below, which must be kept in either case.
    EXPECT_EQ(countWords("oA$"), 8);
    EXPECT_EQ(countWords("789"), 60 + 8);
}

// getTone(y, random number)
static Vtl::CPtr<Image::IImage> createGrain(const std::function<int(int, int)>& getTone)
{
    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->CreateGrayImage(pageSize, pageSize, 144, 0);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
    // The fixed seed makes the same grain on each run. One number is drawn per pixel, row by row,
    // even where the tone doesn't depend on it.
    std::minstd_rand random(7);
    for (int y = 0; y < pageSize; ++y)
        for (int x = 0; x < pageSize; ++x)
            writer->GetWritableRow(y)[x] = static_cast<unsigned char>(getTone(y, static_cast<int>(random() / 64)));
    return image;
}

TEST(Words, GrainOfAPhotographHasTheShapeOfLetters)
{
    // In the case of 16 grays, tones are multiples of 17: three pixels in ten are 0 and four are
    // 17, so two tones of paper hold 70 percent. In the last case 80 tones have an equal share,
    // and no two of them stand out.
    const struct {
        const char* what;
        std::function<int(int, int)> getTone;
        const char* words;
    } cases[] = {
        {"grain", [](int, int random) { return random % 256; }, "[some] [letters]"},
        {"print has one tone for its ground or its ink",
            [](int y, int random) { return y / 4 % 2 == 0 ? 40 : random % 256; }, "some letters"},
        {"with 16 grays paper has two, and blurred letters have the others",
            [](int, int random) { return 17 * std::max(0, random % 10 - 5) + 17 * (random % 2); }, "some letters"},
        {"the same with 256 grays", [](int, int random) { return random % 80; }, "[some] [letters]"},
    };
    for (const auto& [what, getTone, words] : cases) {
        SCOPED_TRACE(what);
        CBoxWriter page;
        page.Write("some letters", 100, 100);
        EXPECT_EQ(page.Print(page.Find(0, 0, createGrain(getTone)).Horizontal), words);
    }
}

// Blurred print has as little of one tone as grain has, but so has all of the page.
TEST(Words, BlurredPrintIsNoGrain)
{
    constexpr int endOfText = 500;
    for (const bool isBlurred : {false, true}) {
        SCOPED_TRACE(isBlurred);
        CBoxWriter page;
        for (int base = 100; base < endOfText; base += 50)
            page.Write("some letters stand here", 100, base);
        page.Write("more letters", 100, 600);
        const auto gray = createGrain([&](int y, int random) {
            const bool isEven = y < endOfText && !isBlurred;
            // The last two digits decide whether the pixel gets the common tone 0, and the digits
            // before them choose the tone otherwise. Clear print has 60 percent of that tone,
            // blurred print and grain 18.
            return random % 100 < (isEven ? 60 : 18) ? 0 : random / 100 % 256;
        });
        const auto words = page.Find(0, 0, gray).Horizontal;
        const auto isClear = [](const auto& word) { return word->TextQuality >= 512; };
        // Eight lines of four words make 32. The two words at 600 lie in the same grain both
        // times, and are text only if the rest of the page is no clearer.
        EXPECT_EQ(std::ranges::count_if(words, isClear), isBlurred ? 34 : 32);
    }
}

// A caption has the dots of the photograph on one side only.
TEST(Words, DotsOfAPrintedPhotographHangTogetherLikeLetters)
{
    const auto findsText = [](int endOfPhotograph) {
        CBoxWriter page;
        page.Write("some", 100, 100);
        // Dots of 2 pixels with 1 between them. Up to 86 they end just above the word, whose
        // letters begin at 90; up to 160 they surround it on all sides.
        for (int y = 40; y < endOfPhotograph; y += 3)
            for (int x = 60; x < 200; x += 3)
                page.Draw({x, y, x + 2, y + 2}, 1, 1);
        return std::ranges::any_of(page.Find().Horizontal, [](const auto& word) { return word->TextQuality >= 512; });
    };
    EXPECT_TRUE(findsText(86));
    EXPECT_FALSE(findsText(160));
}

// Hardly anything that comes after could look at each of them.
TEST(Words, FiftyThousandDotsAreDrawingsOfManyDots)
{
    CBoxWriter page;
    page.Write("some letters", 100, 100);
    // 200 rows of 250 dots, below the line of text.
    for (int y = 200; y < 1000; y += 4)
        for (int x = 0; x < 1000; x += 4)
            page.Draw({x, y, x + 2, y + 2}, 1, 1);
    int words = 0, drawings = 0, dots = 0;
    for (const auto& word : page.Find().Horizontal) {
        if (word->TextQuality >= 512) {
            ++words;
            continue;
        }
        ++drawings;
        dots += word->RasterInfo->Components.Size();
        // Six dots in a row take 22 pixels and seven take 26, so a drawing is at most six dots
        // wide and high. This keeps the dots from being gathered into one huge drawing.
        EXPECT_LE(std::max(word->GetRect().Width(), word->GetRect().Height()), 24); // little more than 9 points
    }
    EXPECT_EQ(words, 2);
    // The sum shows that gathering the dots loses none. With fewer than 5000 drawings, each has
    // more than ten dots on average.
    EXPECT_EQ(dots, 50000);
    EXPECT_LT(drawings, 5000);
}

TEST(Words, SquareCharacters)
{
    const std::string texts[] = {"abcd,efgh", "ijklm,nop", "qrs,tuvwx"};
    for (const bool isColumn : {true, false}) {
        SCOPED_TRACE(isColumn);
        CBoxWriter page;
        // Specks of one pixel, which must not turn up as words in either direction.
        page.Write("````", 10, 30);
        // Characters are 3 pixels apart along a line and 12 across, so the distances tell the
        // direction in which the text runs.
        for (int i = 0; i < 3; ++i)
            page.WriteSquares(texts[i], isColumn ? 100 + 30 * i : 100, isColumn ? 100 : 100 + 30 * i, isColumn);
        const CFoundWords words = page.Find(Glossaro::LG_Chinese);
        EXPECT_TRUE((isColumn ? words.Horizontal : words.Vertical).empty());
        // Each line is cut after its comma.
        std::multiset<std::string> found;
        for (const auto& word : isColumn ? words.Vertical : words.Horizontal)
            found.insert(page.Print({word}));
        EXPECT_EQ(found, (std::multiset<std::string>{"abcd,", "efgh", "ijklm,", "nop", "qrs,", "tuvwx"}));
    }
}

// As a caption in rows beside the columns of a newspaper.
TEST(Words, SquareCharactersInColumnsAndInRows)
{
    CBoxWriter page;
    page.Write("````", 10, 30);
    // Five columns end at 238 and the rows begin at 300. The direction therefore has to be found
    // for each part of the page, not once for all of it.
    for (int i = 0; i < 5; ++i)
        page.WriteSquares("abcdefghij", 100 + 30 * i, 100, /*isColumn*/ true);
    for (int i = 0; i < 3; ++i)
        page.WriteSquares("klmnopqr", 300, 100 + 30 * i, /*isColumn*/ false);
    const CFoundWords words = page.Find(Glossaro::LG_Chinese);
    EXPECT_EQ(words.Vertical.Size(), 5);
    EXPECT_EQ(page.Print(words.Horizontal), "klmnopqr klmnopqr klmnopqr");
}

// Its bars are higher than characters, and there are more of them.
TEST(Words, SquareCharactersBesideABarcode)
{
    CBoxWriter page;
    page.WriteSquares("abcdefgh", 100, 100, /*isColumn*/ false);
    page.WriteSquares("ijklmnop", 100, 130, /*isColumn*/ false);
    // Thirty bars, 80 pixels high, against sixteen characters of 18.
    for (int x = 400; x < 640; x += 8)
        page.Draw({x, 100, x + 4, 180}, 1, 1);
    const std::string text = page.Print(page.Find(Glossaro::LG_Chinese).Horizontal);
    // The space at the end is part of the check: it's there only if a drawing follows the two
    // lines.
    EXPECT_EQ(text.substr(0, text.find('[')), "abcdefgh ijklmnop ");
}

TEST(Words, ShortPiecesOfColumns)
{
    CBoxWriter page;
    page.Write("````", 10, 30);
    page.WriteSquares("ijklmnopq", 190, 100, /*isColumn*/ true);
    page.WriteSquares("ab.Cdefgh", 160, 100, /*isColumn*/ true); // the stop is as high as small letters
    page.WriteSquares("rs", 130, 100, /*isColumn*/ true);
    // The second of these characters stands below the short column at 130 and 9 pixels from the
    // one at 160, yet both must be read as a row.
    page.WriteSquares("uv", 112, 200, /*isColumn*/ false);
    const CFoundWords words = page.Find(Glossaro::LG_Chinese);
    EXPECT_EQ(page.Print(words.Horizontal), "uv");
    std::multiset<std::string> found;
    for (const auto& word : words.Vertical)
        found.insert(page.Print({word}));
    // The column with the stop is cut after it, and the one without is kept whole. Even two
    // characters are enough for a column.
    EXPECT_EQ(found, (std::multiset<std::string>{"ijklmnopq", "ab.", "Cdefgh", "rs"}));
}

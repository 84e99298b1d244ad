// A frame is known by its sides: a thin line with two posts below it, which end at another such line. Letters stand
// close to both posts, but don't touch them. The sides of table cells go on beyond the corners, and boxes in forms and
// drawings leave more room around their words.

#include "Platform/Document/Src/PageObjects/LinkFrames.h"

#include "Platform/Document/Src/PageObjects/InkRows.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/PackRuns.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora::PageObjects {

namespace {

// Finds the thin boxes in a page image and paints them out on a copy. EraseLinkFrames hands the
// page to findFrames, which wraps the pixels in one of two readers with the same methods, so that
// the CFramesFinder template serves gray rows and run-length rows alike. The finder goes from long
// thin runs to the posts below them, then to pairs of posts, and keeps the pairs that pass its
// tests. CEraser then changes the rows of a gray copy in place, and a black-and-white page is
// packed into runs again. Rect takes in the lines and Inside what they enclose; right and bottom
// are exclusive in both.
struct CFrame {
    CSRect Rect, Inside;
};

// The pixels of a gray image. Frames may be pale.
class CGrayPixels {
public:
    explicit CGrayPixels(Image::IImage& image) : width(image.GetWidth())
    {
        const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(image.GetReader());
        for (int y = 0; y < image.GetHeight(); ++y)
            rows.push_back(reader->GetRow(y));
    }

    int Height() const { return rows.Size(); }
    // Higher values are darker. Neither coordinate is checked, so callers have to stay within the
    // page.
    bool IsInk(int x, int y) const { return rows[y][x] >= leastDarkness; }

    // Calls visit(run) for the long runs of a row.
    template<class TVisit>
    void VisitLongRuns(int y, int minLength, const TVisit& visit) const
    {
        // Looks at one pixel in minLength only, as a run of that length can't slip between two of
        // them. With 10, the pixels 9, 19 and 29 are tried, and a run from 12 to 21 is met at 19.
        for (int x = minLength - 1; x < width; x += minLength) {
            if (!IsInk(x, y))
                continue;
            int start = x, end = x + 1;
            while (start > 0 && IsInk(start - 1, y))
                --start;
            while (end < width && IsInk(end, y))
                ++end;
            if (end - start >= minLength)
                visit(CSInterval(start, end));
            // Goes to the last tried pixel within the run, or the same run would be visited again.
            // One from 12 to 45, met at 19 with a length of 10, moves x to 39, and the loop goes
            // on at 49.
            x += (end - 1 - x) / minLength * minLength;
        }
    }

private:
    static constexpr int leastDarkness = 40;

    const int width;
    Vtl::CArray<const unsigned char*> rows;
};

class CInkPixels {
public:
    explicit CInkPixels(Image::IImage& image) : ink(ReadInk(image)) {}

    int Height() const { return ink.Height(); }
    bool IsInk(int x, int y) const { return ink.FindRun(y, x, x + 1) >= 0; }

    template<class TVisit>
    void VisitLongRuns(int y, int minLength, const TVisit& visit) const
    {
        // The row ends with a run that marks its end, not with a count.
        for (const CSInterval* run = ink.Row(y); !Image::IsEndOfRuns(*run); ++run)
            if (run->Length() >= minLength)
                visit(*run);
    }

private:
    const CInkRows ink;
};

template<class TPixels>
class CFramesFinder {
public:
    CFramesFinder(const TPixels& pixels, int resolution);
    Vtl::CArray<CFrame> Find();

private:
    // A Bottom of 0 means that there is no post, since that of a real one lies at least minHeight
    // below the line.
    struct CPost {
        int Left = 0, Right = 0; // inclusive
        int Bottom = 0;
    };

    bool isThin(int y, const CSInterval& line) const;
    void addFrames(int y, const CSInterval& line);
    int findBottom(int x, int y, int reach) const;
    void addFrame(int y, const CPost& left, const CPost& right);
    bool isLine(int y, int left, int right) const;
    int measureLine(int y, int direction, int left, int right) const;
    bool isFilledByLine(const CSRect& inside) const;
    bool areLettersBeside(const CSRect& inside) const;

    const TPixels& pixels;
    const int minWidth, minHeight, maxHeight;
    const int maxThickness;
    const int maxGap; // between a post and the letter beside it
    Vtl::CArray<CFrame> frames;
};

// The measures are points turned into pixels and rounded down. At 144 dpi the least width is 10,
// the height 14 to 48, the thickness 4 and the gap 5.
template<class TPixels>
CFramesFinder<TPixels>::CFramesFinder(const TPixels& pixels, int resolution)
    : pixels(pixels),
      minWidth(5 * resolution / 72),
      minHeight(7 * resolution / 72),
      maxHeight(24 * resolution / 72),
      maxThickness(resolution / 72 + 2),
      maxGap(5 * resolution / 144)
{
}

template<class TPixels>
Vtl::CArray<CFrame> CFramesFinder<TPixels>::Find()
{
    // Rows are taken from the top down, so a frame is met first at the uppermost row of its line.
    // addFrame relies on this to drop what the lower rows of the same line yield.
    for (int y = 0; y < pixels.Height() - minHeight; ++y)
        pixels.VisitLongRuns(y, minWidth, [&](const CSInterval& run) {
            if (isThin(y, run))
                addFrames(y, run);
        });
    // Chinese characters such as that for "country" are frames around others, too, but square ones.
    const auto isSquare = [](const CFrame& frame) {
        const int width = frame.Rect.Width(), height = frame.Rect.Height();
        // Sides that differ by no more than a fifth of the longer one pass as square: 40 by 48
        // does, 40 by 60 doesn't. A single oblong frame is enough to keep them all, the square
        // ones included.
        return 5 * std::abs(width - height) <= std::max(width, height);
    };
    if (std::ranges::all_of(frames, isSquare))
        frames.clear();
    // A member isn't moved on return by itself. The list is given away, so Find is good for one
    // call.
    return std::move(frames);
}

// Letters may touch it here or there. The lines of two frames may lie side by side.
template<class TPixels>
bool CFramesFinder<TPixels>::isThin(int y, const CSInterval& line) const
{
    // The depth of the ink is taken at three places along the line, and two of them must end
    // within the reach. So one letter that hangs on the line at such a place doesn't spoil it.
    const int reach = 2 * maxThickness;
    int count = 0;
    for (const int quarter : {1, 2, 3})
        count += findBottom(line.start + quarter * line.Length() / 4, y, reach) < y + reach;
    return count >= 2;
}

// Neighbouring columns with deep ink below the line are joined into a post, and each finished post
// is paired with the one before it. A post between two frames thus serves as the right side of one
// and the left side of the other.
template<class TPixels>
void CFramesFinder<TPixels>::addFrames(int y, const CSInterval& line)
{
    CPost last, post;
    for (int x = line.start; x <= line.end; ++x) {
        // The round at line.end has no column of its own; it closes a post that reaches the end of
        // the line. The search goes one row further than a frame may be high, so that addFrame can
        // tell longer sides.
        const int bottom = x < line.end ? findBottom(x, y, maxHeight + 1) : 0;
        if (bottom - y >= minHeight) {
            if (post.Bottom == 0)
                post.Left = x;
            post.Right = x;
            post.Bottom = std::max(post.Bottom, bottom);
        } else if (post.Bottom > 0) {
            if (last.Bottom > 0 && post.Right - last.Left >= minWidth)
                addFrame(y, last, post);
            // The post becomes the left one of the next pair even if this pair was too narrow, and
            // a fresh one is begun.
            last = std::exchange(post, {});
        }
    }
}

// Where the ink below the pixel ends, looked for that far.
template<class TPixels>
int CFramesFinder<TPixels>::findBottom(int x, int y, int reach) const
{
    // The result is exclusive. It is y itself if the pixel is white, and the limit if the ink goes
    // on beyond it.
    const int end = std::min(y + reach, pixels.Height());
    while (y < end && pixels.IsInk(x, y))
        ++y;
    return y;
}

template<class TPixels>
void CFramesFinder<TPixels>::addFrame(int y, const CPost& left, const CPost& right)
{
    // The shorter post tells where the bottom line should be, and up to two rows are given up to
    // reach it. If there is still no line, measureLine yields 0 below and the frame is dropped.
    int end = std::min(left.Bottom, right.Bottom);
    for (int i = 0; i < 2 && !isLine(end - 1, left.Right, right.Left); ++i)
        --end; // blurred corners
    const CSRect rect(left.Left, y, right.Right + 1, end);
    const int beyond = 2 * maxThickness;
    // Both outer columns must show ink at that distance to make it a table cell; one alone may be
    // met by a letter. Rows outside the page count as white.
    const auto goOn = [&](int row) {
        return 0 <= row && row < pixels.Height() && pixels.IsInk(left.Left, row) && pixels.IsInk(right.Right, row);
    };
    if (rect.Height() > maxHeight || goOn(rect.top - beyond) || goOn(rect.bottom + beyond))
        return;
    const int top = measureLine(rect.top, 1, left.Right, right.Left);
    const int bottom = measureLine(rect.bottom - 1, -1, left.Right, right.Left);
    const auto [thinnest, thickest] =
        std::minmax({left.Right + 1 - left.Left, right.Right + 1 - right.Left, top, bottom});
    // One of the four sides has to be really thin, while the others may be up to twice as thick
    // where something touches them. With 4 as the limit, sides of 2, 3, 2 and 8 pass, but 5, 5, 6
    // and 5 don't. Zero means that the top or bottom line isn't there.
    if (thinnest == 0 || thinnest > maxThickness || thickest > 2 * maxThickness)
        return;
    const CSRect inside(left.Right + 1, rect.top + top, right.Left, rect.bottom - bottom);
    // From the second row of a thick line the same frame is found again, a little lower, and lies
    // within the first.
    const bool isKnown = std::ranges::any_of(frames, [&](const CFrame& frame) { return (frame.Rect & rect) == rect; });
    if (!isKnown && 2 * inside.Height() > rect.Height() && isFilledByLine(inside) && areLettersBeside(inside))
        frames.push_back({rect, inside});
}

template<class TPixels>
bool CFramesFinder<TPixels>::isLine(int y, int left, int right) const
{
    if (y < 0 || y >= pixels.Height()) // of coarse pixels, a few make a frame
        return false;
    while (left < right && pixels.IsInk(left, y))
        ++left;
    return left == right;
}

// How thick it is from the row on.
template<class TPixels>
int CFramesFinder<TPixels>::measureLine(int y, int direction, int left, int right) const
{
    int thickness = 0;
    // Stops one above twice the limit, which is enough for addFrame to refuse it.
    while (thickness <= 2 * maxThickness && isLine(y + direction * thickness, left, right))
        ++thickness;
    return thickness;
}

// Whether one line of text takes much of the height.
template<class TPixels>
bool CFramesFinder<TPixels>::isFilledByLine(const CSRect& inside) const
{
    // Counts the longest stretch of successive rows with some ink, as a white row starts the count
    // anew. It must take two fifths of the height: 8 rows of 20.
    int height = 0, highest = 0;
    for (int y = inside.top; y < inside.bottom; ++y) {
        int x = inside.left;
        while (x < inside.right && !pixels.IsInk(x, y))
            ++x;
        height = x < inside.right ? height + 1 : 0;
        highest = std::max(highest, height);
    }
    return 5 * highest >= 2 * inside.Height();
}

// At both ends. In the middle there is white between them and the sides. A bracket may stand on a side, and its feet
// reach in.
template<class TPixels>
bool CFramesFinder<TPixels>::areLettersBeside(const CSRect& inside) const
{
    // Leaves out as many rows at the top and at the bottom as the margin says.
    const auto countInk = [&](int x, int margin) {
        int count = 0;
        for (int y = inside.top + margin; y < inside.bottom - margin; ++y)
            count += pixels.IsInk(x, y);
        return count;
    };
    // Steps from the side inwards. Columns whose middle third is all ink are passed as part of a
    // side or bracket, then that third must be white, then ink has to show in the middle three
    // fifths before the gap is used up. For a height of 30 these are the rows 10 to 19 and 6 to
    // 23.
    const auto isLetterBeside = [&](int x, int direction) {
        const int third = inside.Height() / 3, fifth = inside.Height() / 5;
        const int end = x + direction * maxGap;
        while (x != end && countInk(x, third) == inside.Height() - 2 * third)
            x += direction;
        if (countInk(x, third) > 0)
            return false;
        while (x != end && countInk(x, fifth) == 0) // other frames reach in further out
            x += direction;
        return x != end;
    };
    // The width is tested first, as the column at the end of the gap may be read as well and has
    // to lie inside.
    return inside.Width() > maxGap && isLetterBeside(inside.left, 1) && isLetterBeside(inside.right - 1, -1);
}

// Paints over the sides what is lighter of that before and behind them. So letters that cross a side stay whole; those
// that only touch it stay if they are darker.
class CEraser {
public:
    CEraser(const Vtl::CArray<unsigned char*>& rows, int width) : rows(rows), width(width) {}

    void Erase(const Vtl::CArray<CFrame>& frames) const
    {
        Vtl::CArray<int> tones; // those that touch lose some of their ink to each other
        for (const CFrame& frame : frames)
            tones.push_back(findTone(frame));
        for (int i = 0; i < frames.Size(); ++i)
            erase(frames[i], tones[i]);
    }

private:
    void erase(const CFrame& frame, int tone) const
    {
        const CSRect &rect = frame.Rect, &inside = frame.Inside;
        for (int x = rect.left - 1; x <= rect.right; ++x) {
            // Each stretch begins a pixel outside the line and ends a pixel inside it, to take the
            // blurred edges along. With a line in rows 10 and 11, rows 9 to 12 are painted and
            // rows 8 and 13 give the ground.
            erase(x, rect.top - 1, 0, 1, inside.top - rect.top + 2, tone);
            erase(x, inside.bottom - 1, 0, 1, rect.bottom - inside.bottom + 2, tone);
        }
        for (int y = rect.top - 1; y <= rect.bottom; ++y) {
            erase(rect.left - 1, y, 1, 0, inside.left - rect.left + 2, tone);
            erase(inside.right - 1, y, 1, 0, rect.right - inside.right + 2, tone);
        }
    }

    // What lies outside the page is white. So frames at its edge need no special case, and erase
    // never writes there, since 0 is not darker than any ground.
    int get(int x, int y) const { return 0 <= x && x < width && 0 <= y && y < rows.Size() ? rows[y][x] : 0; }

    // Letters that touch the frame are darker, if anything.
    int findTone(const CFrame& frame) const
    {
        // Takes the lightest pixel in the middle row of the top line, between the posts.
        const int y = (frame.Rect.top + frame.Inside.top) / 2;
        return *std::min_element(rows[y] + frame.Inside.left, rows[y] + frame.Inside.right);
    }

    void erase(int x, int y, int dx, int dy, int count, int tone) const
    {
        constexpr int tolerance = 24;
        // With a frame of tone 120 on white, a pixel of 130 is painted and a letter of 200 stays.
        // Where a letter of 200 lies on both sides of the line, the ground is 200 and nothing
        // lighter is touched.
        const int ground = std::min(get(x - dx, y - dy), get(x + count * dx, y + count * dy));
        for (; count > 0; --count, x += dx, y += dy)
            if (const int own = get(x, y); own > ground && own <= tone + tolerance)
                rows[y][x] = static_cast<unsigned char>(ground);
    }

    const Vtl::CArray<unsigned char*>& rows;
    const int width;
};

}

static Vtl::CArray<CFrame> findFrames(Image::IImage& image)
{
    const int resolution = image.GetInfo().HorizontalResolution;
    // The finder keeps only a reference to the pixels. Both are temporaries of one expression, so
    // the pixels last until Find is done; a finder kept in a variable would outlive them.
    return image.GetType() == Image::IT_Gray ? CFramesFinder(CGrayPixels(image), resolution).Find()
                                             : CFramesFinder(CInkPixels(image), resolution).Find();
}

static Vtl::CPtr<Image::IImage> copyToGray(const Vtl::CPtr<Image::IImage>& image)
{
    Vtl::CPtr<Image::IImage> copy;
    Vtl::CreateObject<Image::IImageTransformer>(u"Image.ColorityConversionToGrayTransformer")
        ->Transform(copy, image, nullptr, nullptr);
    return copy;
}

static Vtl::CPtr<Image::IImage> packInk(const Vtl::CArray<unsigned char*>& rows, const Image::CImageInfo& info)
{
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateBWImage(info.Width, info.Height, info.HorizontalResolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(result->GetWriter());
    std::vector<unsigned char> isInk(info.Width + Image::PackBytesPadding);
    for (const unsigned char* const row : rows) {
        // Any tone left above 0 becomes full ink again, so erased pixels turn white only where the
        // ground was 0.
        std::transform(row, row + info.Width, isInk.begin(), [](unsigned char tone) { return tone > 0 ? 1 : 0; });
        writer->SetRowEnd(Image::PackBytes(info.Width, isInk.data(), writer->GetRowBuffer()));
        writer->CloseRow();
    }
    return result;
}

Vtl::CPtr<Image::IImage> EraseLinkFrames(const Vtl::CPtr<Image::IImage>& image, int languageGroup)
{
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        return image;
    const Vtl::CArray<CFrame> frames = findFrames(*image);
    if (frames.empty())
        return image;
    // The frames were sought in the image as it came, and the caller's image isn't changed. The
    // rows below point into the copy, so the eraser's work is in the result at once.
    const Vtl::CPtr<Image::IImage> result = copyToGray(image);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    Vtl::CArray<unsigned char*> rows;
    for (int y = 0; y < image->GetHeight(); ++y)
        rows.push_back(writer->GetWritableRow(y));
    CEraser(rows, image->GetWidth()).Erase(frames);
    return image->GetType() == Image::IT_Gray ? result : packInk(rows, image->GetInfo());
}

}

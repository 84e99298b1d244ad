#include "Platform/Document/Src/PageObjects/Components.h"

#include <numeric>

namespace Velmora::PageObjects {

COwnedInk ShareOut(CInkRows ink, const CInkPieces& pieces, Vtl::CArray<Vtl::CPtr<CRasterComponent>>& components)
{
    components.Reserve(pieces.Pieces.Size());
    for (const CInkPiece& piece : pieces.Pieces) {
        components.push_back(new CRasterComponent);
        components.back()->HoleCount = piece.HoleCount;
    }
    Vtl::CArray<CRasterComponent*> owners;
    owners.Reserve(ink.Size());
    for (const int piece : pieces.OfRun)
        owners.push_back(piece < 0 ? nullptr : components.data()[piece]);
    return {std::move(ink), std::move(owners)};
}

// Lays the pieces without rules, what rules leave of the others, and the rules into one image. Runs that would touch lose
// a pixel: a letter's before a rule's.
static COwnedInk layTogether(const COwnedInk& whole, const COwnedInk& rest, const CFoundRules& rules)
{
    const COwnedInk* const layers[] = {&whole, &rest, &rules.Vertical, &rules.Horizontal};
    COwnedInk result{CInkRows(whole.Rows.Width()), {}};
    result.Rows.Reserve(whole.Rows.Height(), whole.Rows.Size());
    result.Owners.Reserve(whole.Rows.Size());
    for (int y = 0; y < whole.Rows.Height(); ++y) {
        const CSInterval* next[4];
        for (int i = 0; i < 4; ++i)
            next[i] = layers[i]->Rows.Row(y);
        int lastEnd = -1;
        for (;;) {
            int layer = 0;
            for (int i = 1; i < 4; ++i)
                if (next[i]->start < next[layer]->start)
                    layer = i;
            if (Image::IsEndOfRuns(*next[layer]))
                break;
            CRasterComponent* const owner = layers[layer]->Owners[next[layer] - layers[layer]->Rows.Row(0)];
            CSInterval run = *next[layer]++;
            run.start += run.start == lastEnd;
            for (int upper = layer + 1; upper < 4; ++upper)
                run.end -= run.end == next[upper]->start;
            if (!owner || run.IsEmpty())
                continue;
            result.Rows.AddRun(run);
            result.Owners.push_back(owner);
            lastEnd = run.end;
        }
        result.Rows.CloseRow();
        result.Owners.push_back(nullptr);
    }
    return result;
}

void MeasureOwners(const COwnedInk& ink, const CInkColumns& columns)
{
    for (int y = 0; y < ink.Rows.Height(); ++y) {
        for (int run = ink.Rows.RowStart(y); run < ink.Rows.RowStart(y + 1) - 1; ++run) {
            const int length = ink.Rows[run].Length();
            CRasterComponent& owner = *ink.Owners[run];
            owner.SetRect(owner.GetRect() | CSRect(ink.Rows[run].start, y, ink.Rows[run].end, y + 1));
            owner.BlackPixels += length;
            ++owner.HorzRuns;
            owner.MaxHorzRun = std::max(owner.MaxHorzRun, static_cast<short>(length));
        }
    }
    for (int stretch = 0; stretch < columns.Rows.Size(); ++stretch) {
        if (columns.Sources[stretch] < 0)
            continue;
        CRasterComponent& owner = *ink.Owners[columns.Sources[stretch]];
        ++owner.VertRuns;
        owner.MaxVertRun = std::max(owner.MaxVertRun, static_cast<short>(columns.Rows[stretch].Length()));
    }
}

Vtl::CArray<Vtl::CPtr<CRasterComponent>> CreateComponents(Image::IImage& blackWhite)
{
    const CPageInk ink(ReadInk(blackWhite));
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components;
    MeasureOwners(ShareOut(ink.Rows, ink.Pieces, components), ink.Columns);
    return components;
}

// Puts what the rules leave of the pieces that they run through, and the rules, in the place of these pieces.
static void replaceCutPieces(const CPageInk& ink, const CFoundRules& rules, CFoundComponents& found)
{
    for (int run = 0; run < ink.Rows.Size(); ++run)
        if (ink.Pieces.OfRun[run] >= 0 && rules.IsCut[ink.Pieces.OfRun[run]])
            found.Ink.Owners[run] = nullptr;

    const CInkPieces pieces = FindPieces(rules.Rest);
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components;
    const COwnedInk rest = ShareOut(rules.Rest, pieces, components);
    found.Ink = layTogether(found.Ink, rest, rules);
    found.Components.AppendArray(components);
    for (const CInkPiece& piece : pieces.Pieces) {
        const CSInterval& run = rest.Rows[piece.FirstRun];
        found.Pieces.push_back(ink.Pieces.OfRun[ink.Rows.FindRun(piece.Rect.top, run.start, run.end)]);
    }
}

// Drops components without ink: those of cut pieces, and specks that lost their only pixels beside a rule.
static void dropEmpty(CFoundComponents& found)
{
    int kept = 0;
    for (int i = 0; i < found.Components.Size(); ++i) {
        if (found.Components[i]->BlackPixels == 0)
            continue;
        found.Pieces[kept] = found.Pieces[i];
        std::swap(found.Components[kept++], found.Components[i]);
    }
    found.Components.resize(kept);
    found.Pieces.resize(kept);
}

CFoundComponents FindComponents(const CPageInk& ink, const CFoundRules& rules)
{
    CFoundComponents found;
    found.Ink = ShareOut(ink.Rows, ink.Pieces, found.Components);
    found.Pieces.SetSize(found.Components.Size());
    std::iota(found.Pieces.begin(), found.Pieces.end(), 0);
    if (rules.Rules.empty()) {
        MeasureOwners(found.Ink, ink.Columns);
        found.Columns = ink.Columns.Rows;
        return found;
    }

    replaceCutPieces(ink, rules, found);
    CInkColumns columns = Transpose(found.Ink.Rows);
    MeasureOwners(found.Ink, columns);
    found.Columns = std::move(columns.Rows);
    dropEmpty(found);
    return found;
}

}

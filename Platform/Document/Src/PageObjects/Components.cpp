#include "Platform/Document/Src/PageObjects/Components.h"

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

// Lays letters and rules into one image. Runs that would touch lose a pixel: the letter's before the rule's.
static COwnedInk layTogether(const COwnedInk& letters, const CFoundRules& rules)
{
    const COwnedInk* const layers[] = {&letters, &rules.Vertical, &rules.Horizontal};
    COwnedInk result{CInkRows(letters.Rows.Width()), {}};
    result.Rows.Reserve(letters.Rows.Height(), letters.Rows.Size());
    result.Owners.Reserve(letters.Rows.Size());
    for (int y = 0; y < letters.Rows.Height(); ++y) {
        int next[3];
        for (int i = 0; i < 3; ++i)
            next[i] = layers[i]->Rows.RowStart(y);
        const auto startOf = [&](int layer) { return layers[layer]->Rows[next[layer]].start; };
        int lastEnd = -1;
        for (;;) {
            int layer = startOf(1) < startOf(0) ? 1 : 0;
            layer = startOf(2) < startOf(layer) ? 2 : layer;
            CSInterval run = layers[layer]->Rows[next[layer]];
            if (Image::IsEndOfRuns(run))
                break;
            CRasterComponent* const owner = layers[layer]->Owners[next[layer]++];
            run.start += run.start == lastEnd;
            for (int upper = layer + 1; upper < 3; ++upper)
                run.end -= run.end == startOf(upper);
            if (run.IsEmpty())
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

CInkRows MeasureOwners(const COwnedInk& ink)
{
    for (int y = 0; y < ink.Rows.Height(); ++y) {
        for (int position = ink.Rows.RowStart(y); position < ink.Rows.RowStart(y + 1) - 1; ++position) {
            const CSInterval& run = ink.Rows[position];
            CRasterComponent& owner = *ink.Owners[position];
            owner.SetRect(owner.GetRect() | CSRect(run.start, y, run.end, y + 1));
            owner.BlackPixels += run.Length();
            ++owner.HorzRuns;
            owner.MaxHorzRun = std::max(owner.MaxHorzRun, static_cast<short>(run.Length()));
        }
    }
    Vtl::CArray<int> sources;
    CInkRows columns = Transpose(ink.Rows, &sources);
    for (int position = 0; position < columns.Size(); ++position) {
        if (sources[position] < 0)
            continue;
        CRasterComponent& owner = *ink.Owners[sources[position]];
        ++owner.VertRuns;
        owner.MaxVertRun = std::max(owner.MaxVertRun, static_cast<short>(columns[position].Length()));
    }
    return columns;
}

Vtl::CArray<Vtl::CPtr<CRasterComponent>> CreateComponents(Image::IImage& blackWhite)
{
    CInkRows ink = ReadInk(blackWhite);
    const CInkPieces pieces = FindPieces(ink);
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components;
    MeasureOwners(ShareOut(std::move(ink), pieces, components));
    return components;
}

CPageInk FindComponents(const CInkRows& ink, const CInkPieces& connected, const CFoundRules& rules)
{
    CPageInk result;
    if (rules.Rules.empty()) {
        result.Ink = ShareOut(ink, connected, result.Components);
        for (int i = 0; i < result.Components.Size(); ++i)
            result.Connected.push_back(i);
    } else {
        CInkRows rest = Subtract(Subtract(ink, rules.Horizontal.Rows), rules.Vertical.Rows);
        const CInkPieces pieces = FindPieces(rest);
        for (const CInkPiece& piece : pieces.Pieces) {
            const CSInterval& run = rest[piece.FirstRun];
            result.Connected.push_back(connected.OfRun[ink.FindRun(piece.Rect.top, run.start, run.end)]);
        }
        result.Ink = layTogether(ShareOut(std::move(rest), pieces, result.Components), rules);
    }
    result.Columns = MeasureOwners(result.Ink);
    // Specks beside a rule may have lost their only pixels.
    int kept = 0;
    for (int i = 0; i < result.Components.Size(); ++i) {
        if (result.Components[i]->BlackPixels == 0)
            continue;
        result.Connected[kept] = result.Connected[i];
        std::swap(result.Components[kept++], result.Components[i]);
    }
    result.Components.resize(kept);
    result.Connected.resize(kept);
    return result;
}

}

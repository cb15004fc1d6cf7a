// Draws sprites, letters and interface parts. All colours are premultiplied by alpha.
in vec2 onPage;
flat in float layer;
in vec4 tint;
SHADE in vec2 shade;

uniform sampler2DArray pages;

out vec4 color;

vec4 look(); // colour of this pixel, before tint and masks

#if EFFECT == NONE
// Scales and shifts the texel. That leaves pictures unchanged, and turns the distance field of a letter into its shape.
vec4 look()
{
    return clamp(texture(pages, vec3(onPage, layer)) * shade.x + shade.y, 0, 1);
}
#endif

#if MASKS > 0
// Mask shapes: sprite masks, and clipping shapes of the interface.
in vec3 onMask[MASKS];
uniform sampler2DArray maskPages[MASKS];
uniform vec4 maskSource[MASKS];   // texture coordinates of the shape on its page: corner and size
uniform vec4 maskCuts[2 * MASKS]; // nine-slice, for each axis: start and end of the middle part on the shape, and in its picture
uniform vec2 maskKind[MASKS];     // layer of the texture array; 1 for a clipping shape, 0 for a sprite mask
uniform vec2 maskFactors;         // visibility outside of all sprite masks, and what is added to it inside

float cut(float at, vec4 cuts)
{
    if (at < cuts.x) return at / cuts.x * cuts.z;
    if (at > cuts.y) return 1 - (1 - at) / (1 - cuts.y) * (1 - cuts.w);
    return mix(cuts.z, cuts.w, (at - cuts.x) / (cuts.y - cuts.x));
}

float maskAt(sampler2DArray page, int i)
{
    vec2 at = onMask[i].xy / onMask[i].z;
    vec2 edge = clamp(min(at, 1 - at) / max(fwidth(at), 1e-5) + 0.5, 0, 1);
    vec2 source = maskSource[i].xy + maskSource[i].zw * vec2(cut(at.x, maskCuts[2 * i]), cut(at.y, maskCuts[2 * i + 1]));
    return edge.x * edge.y * texture(page, vec3(source, maskKind[i].x)).a;
}

float maskVisibility()
{
    float clipped = 1, inside = 0;
#define MASK(i) { float a = maskAt(maskPages[i], i); clipped *= mix(1, a, maskKind[i].y); inside = max(inside, a * (1 - maskKind[i].y)); }
    MASK(0)
#if MASKS > 1
    MASK(1)
#endif
#if MASKS > 2
    MASK(2)
#endif
#if MASKS > 3
    MASK(3)
#endif
    return clipped * (maskFactors.x + maskFactors.y * inside);
}
#endif

void main()
{
#if EFFECT == DISTANT || EFFECT == DYED || EFFECT == WET || EFFECT == SNOWY
    color = look();
#else
    color = look() * tint;
#endif
#if MASKS > 0
    color *= maskVisibility();
#endif
}

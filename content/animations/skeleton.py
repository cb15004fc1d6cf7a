"""Skeleton and curves of the players' clips, calculated as in the game. Lengths are body units; y points down."""
import math, os
import xml.etree.ElementTree as ET

HERE = os.path.dirname(os.path.abspath(__file__))
STAND = 236             # height of the hip above the grass where hip.y is 0
# joints that are marked in the pictures of body parts, by name
MARKS = {e.get('id'): (float(e.get('cx')), float(e.get('cy')))
         for e in ET.parse(os.path.join(HERE, '..', 'art', 'character', 'parts.svg')).iter() if e.tag.endswith('}circle')}
# bone, parent, and the parent's picture, whose mark shows where the bone begins
BONES = [('spine1', 'hip', 'BodyParts-Normal-Pelvis'), ('neck', 'spine1', 'Jersey_Base'),
         ('armR', 'spine1', 'Jersey_Base'), ('elbowR', 'armR', 'BodyParts-Normal-UpperArm'),
         ('armL', 'spine1', 'Jersey_Base'), ('elbowL', 'armL', 'BodyParts-Normal-UpperArm'),
         ('legR', 'hip', 'BodyParts-Normal-Pelvis'), ('kneeR', 'legR', 'BodyParts-Normal-UpperLeg'),
         ('footR', 'kneeR', 'BodyParts-Normal-LowerLeg'), ('legL', 'hip', 'BodyParts-Normal-Pelvis'),
         ('kneeL', 'legL', 'BodyParts-Normal-UpperLeg'), ('footL', 'kneeL', 'BodyParts-Normal-LowerLeg'),
         ('handL', 'elbowL', 'BodyParts-Normal-LowerArm_Hold'), ('handR', 'elbowR', 'BodyParts-Normal-LowerArm_Hold')]


class Track:
    """A curve through keys [time, value, easing]."""
    def __init__(self, keys, loop=False):
        self.keys = keys
        slope = [(b[1]-a[1]) / (b[0]-a[0]) for a, b in zip(keys, keys[1:])]
        self.tangent = [0.0] * len(keys)
        for i in range(len(keys)):
            if 0 < i < len(slope): a, b = slope[i-1], slope[i]
            elif loop and slope: a, b = slope[-1], slope[0]
            else: continue
            if a*b > 0: self.tangent[i] = 2*a*b / (a+b)         # level at turning points

    def __call__(self, t):
        k = self.keys
        if t <= k[0][0]: return k[0][1]
        if t >= k[-1][0]: return k[-1][1]
        i = next(i for i in range(len(k)-1) if t < k[i+1][0])
        a, b = k[i], k[i+1]
        width = b[0]-a[0]; u = (t-a[0]) / width; v = 1-u
        ease = a[2] if len(a) > 2 else 'smooth'
        if ease == 'smooth':
            return a[1]*v*v*(1+2*u) + b[1]*u*u*(1+2*v) + width*u*v*(v*self.tangent[i] - u*self.tangent[i+1])
        return a[1] + (b[1]-a[1]) * {'line': u, 'in': u*u, 'out': u*(2-u), 'hold': 0}[ease]


def mul(a, b):          # 2x3 matrices, as SVG writes them
    return (a[0]*b[0]+a[2]*b[1], a[1]*b[0]+a[3]*b[1], a[0]*b[2]+a[2]*b[3], a[1]*b[2]+a[3]*b[3],
            a[0]*b[4]+a[2]*b[5]+a[4], a[1]*b[4]+a[3]*b[5]+a[5])


def turn(deg, x=0, y=0):
    """Returns the matrix that rotates clockwise and then moves by x, y."""
    c, s = math.cos(math.radians(deg)), math.sin(math.radians(deg))
    return c, s, -s, c, x, y


def point(m, x, y): return m[0]*x + m[2]*y + m[4], m[1]*x + m[3]*y + m[5]


def start(bone, picture):
    """Returns where a bone begins, relative to its parent."""
    return MARKS['%s.to-%s' % (picture, bone.rstrip('LR') if bone[:-1] in ('elbow', 'hand', 'knee', 'foot') else bone)]


def bones(pose):
    """Returns the matrix of every bone. The grass is at y = 0."""
    at = {'hip': turn(pose.get('hip', 0), pose.get('hip.x', 0), -STAND - pose.get('hip.y', 0))}
    for bone, parent, picture in BONES:
        at[bone] = mul(at[parent], turn(pose.get(bone, 0), *start(bone, picture)))
    return at

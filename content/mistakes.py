"""Says which source is wrong, and where, in place of a line of Python."""
from contextlib import contextmanager


class Mistake(Exception):
    pass


@contextmanager
def told_of(place):
    """Whatever goes wrong inside is told as a mistake in that place: a source, or a thing in it."""
    try:
        yield
    except KeyError as error:
        raise Mistake(f"{place}: there is no {error.args[0]}") from None
    except Exception as error:
        raise Mistake(f"{place}: {error}") from None
